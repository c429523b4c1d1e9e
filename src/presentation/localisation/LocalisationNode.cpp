/*
 * Finds a text by its dotted path in a JSON tree whose leaves hold one member for each language.
 * GetString() walks to the node, picks the language and adapts Thai and Hindi for display, while
 * GetData() and GetNode() hand out the tree below a path.
 */
#include "presentation/localisation/LocalisationNode.h"

#include "engine/data/ExtensionsJson.h"
#include "presentation/localisation/GeneralHindiCharReplacer.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/interface/Label.h"

std::string LocalisationNode::GetString(const std::string& path) const {
    return GetString(path, LocalisationFacade::Instance().language());
}

std::string LocalisationNode::GetString(const std::string& path, const std::string& language) const {
    if (path.empty() || !_localisation) return "";
    const JsonNode::Ptr node = GetData(path);
    if (!node) return LocalisationFacade::MISSING_NODE;
    const JsonNode::Ptr& text = node->Member(language);
    if (!text) return LocalisationFacade::MISSING_LANG;
    // Done at every lookup, so callers get text that is ready to show; GetData() returns it
    // unadapted.
    if (language == "TH") return Label::AdjustThai(text->Text());
    if (language == "HI") return GeneralHindiCharReplacer::FixText(text->Text());
    return text->Text();
}

JsonNode::Ptr LocalisationNode::GetData(const std::string& path) const {
    return Extensions::JsonAtPath(_localisation, path);
}

std::optional<LocalisationNode> LocalisationNode::GetNode(const std::string& path) const {
    if (!_localisation) {
        LocalisationFacade::Log("The localisation node at [" + path + "] has no localisation data");
        return std::nullopt;
    }
    const JsonNode::Ptr node = GetData(path);
    // Paths in the new node start at its own root: after GetNode("SCREEN_CONNECTION_LOST") the key
    // is "MESSAGES.LOST_FOCUS".
    return node ? std::optional(LocalisationNode(node)) : std::nullopt;
}
