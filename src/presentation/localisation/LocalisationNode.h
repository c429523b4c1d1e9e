// Texts by key, such as "TIME_SUFFIX_DAYS" or "SCREEN_CONNECTION_LOST.MESSAGES.LOST_FOCUS".
#pragma once

#include <optional>
#include <string>

#include "runtime/core/JsonNode.h"
#include "runtime/core/Referable.h"

class ILocalisationProvider {
public:
    virtual ~ILocalisationProvider() = default;
    virtual std::string GetString(const std::string& path) const = 0;
};

// A part of the table of texts.
class LocalisationNode : public Referable, public ILocalisationProvider {
public:
    explicit LocalisationNode(JsonNode::Ptr root = nullptr) : _localisation(std::move(root)) {}

    // In the current language. "MISSING_NODE" for an unknown key, "MISSING_LANG" for one without that language; empty
    // for an empty key or table.
    std::string GetString(const std::string& path) const override;
    std::string GetString(const std::string& path, const std::string& language) const;
    JsonNode::Ptr GetData(const std::string& path) const;
    std::optional<LocalisationNode> GetNode(const std::string& path) const;
    int _numChildren() const { return _localisation ? int(_localisation->Count()) : 0; }

protected:
    JsonNode::Ptr _localisation;
};
