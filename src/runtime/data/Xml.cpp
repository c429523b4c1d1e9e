/*
 * Reads, changes and prints XML through pugixml, whose types stay behind opaque node pointers.
 * Beside the nodes of the text, a document holds one extra element where created and removed nodes
 * live until they are appended. Nodes move between the two places and are not freed before their
 * document, so handles to them stay usable.
 */
#include "runtime/data/Xml.h"

#include <pugixml.hpp>

#include <sstream>

struct XmlDocument::State {
    pugi::xml_document document;
    pugi::xml_node loose;  // within the document, but not of its text: keeps what has no place
};

namespace {

pugi::xml_node NodeOf(XmlElement::Node* node) { return pugi::xml_node(reinterpret_cast<pugi::xml_node_struct*>(node)); }
XmlElement::Node* Handle(const pugi::xml_node& node) {
    return reinterpret_cast<XmlElement::Node*>(node.internal_object());
}

}  // namespace

bool XmlElement::IsElement() const { return NodeOf(_node).type() == pugi::node_element; }
std::string XmlElement::Name() const { return NodeOf(_node).name(); }

// The nearest declaration wins, searched from the node itself upwards: for a:b that is xmlns:a,
// for b plain xmlns. Within the loose element nothing is inherited from the text.
std::string XmlElement::NamespaceUri() const {
    const std::string name = Name();
    const size_t colon = name.find(':');
    const std::string attribute = colon == name.npos ? "xmlns" : "xmlns:" + name.substr(0, colon);
    for (pugi::xml_node node = NodeOf(_node); node; node = node.parent())
        if (const auto found = node.attribute(attribute.c_str())) return found.value();
    return "";
}

std::vector<XmlElement> XmlElement::Children() const {
    std::vector<XmlElement> children;
    for (const pugi::xml_node& child : NodeOf(_node).children()) children.push_back({_document, Handle(child)});
    return children;
}
std::string XmlElement::Attribute(const std::string& name) const {
    return NodeOf(_node).attribute(name.c_str()).value();
}
void XmlElement::SetAttribute(const std::string& name, const std::string& value) {
    pugi::xml_node node = NodeOf(_node);
    pugi::xml_attribute attribute = node.attribute(name.c_str());
    if (!attribute) attribute = node.append_attribute(name.c_str());
    attribute.set_value(value.c_str());
}
// pugixml takes the first text or CDATA child here. SetText changes that one, or adds one when
// there is none, and leaves child elements alone.
std::string XmlElement::Text() const { return NodeOf(_node).text().get(); }
void XmlElement::SetText(const std::string& text) { NodeOf(_node).text().set(text.c_str()); }

void XmlElement::Append(XmlElement& child) { child._node = Handle(NodeOf(_node).append_move(NodeOf(child._node))); }
// Does nothing unless the node is a direct child of this one.
void XmlElement::Remove(XmlElement& child) {
    if (NodeOf(child._node).parent() == NodeOf(_node))
        child._node = Handle(_document->_state->loose.append_move(NodeOf(child._node)));
}

XmlDocument::XmlDocument() : _state(std::make_unique<State>()) {
    _state->loose = _state->document.append_child("loose");
}
XmlDocument::~XmlDocument() = default;

std::unique_ptr<XmlDocument> XmlDocument::Read(std::string_view text) {
    auto document = std::make_unique<XmlDocument>();
    const auto result =
        document->_state->document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_comments);
    // Loading clears the document, and with it the loose element that the constructor made, so a
    // new one is needed.
    document->_state->loose = document->_state->document.append_child("loose");
    return result ? std::move(document) : nullptr;
}
std::string XmlDocument::Text() const {
    std::ostringstream text;
    // Compared by node, not by name: an element of the text that is itself called loose is
    // printed.
    for (const pugi::xml_node& node : _state->document.children())
        if (node != _state->loose) node.print(text, "", pugi::format_raw);
    return text.str();
}
XmlElement XmlDocument::Root() {
    // When the text has no element, as in a new document, this finds the loose one, and the caller
    // gets an empty handle.
    const pugi::xml_node root = _state->document.document_element();
    return root == _state->loose ? XmlElement() : XmlElement(this, Handle(root));
}

XmlElement XmlDocument::CreateElement(const std::string& name, const std::string& namespaceUri) {
    pugi::xml_node node = _state->loose.append_child(name.c_str());
    if (!namespaceUri.empty()) node.append_attribute("xmlns").set_value(namespaceUri.c_str());
    return {this, Handle(node)};
}
