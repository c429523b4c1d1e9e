// XML documents. Nothing outside the text is ever loaded.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class XmlDocument;

// A handle to a node. Created and removed elements stay usable as long as their document.
class XmlElement {
public:
    struct Node;

    XmlElement() = default;
    explicit operator bool() const { return _node != nullptr; }
    bool operator==(const XmlElement&) const = default;

    bool IsElement() const;  // else a text or a comment
    std::string Name() const;
    std::string NamespaceUri() const;
    XmlDocument* Document() const { return _document; }
    std::vector<XmlElement> Children() const;  // all nodes, in order
    std::string Attribute(const std::string& name) const;
    void SetAttribute(const std::string& name, const std::string& value);
    std::string Text() const;
    void SetText(const std::string& text);
    void Append(XmlElement& child);
    void Remove(XmlElement& child);

private:
    friend class XmlDocument;
    XmlElement(XmlDocument* document, Node* node) : _document(document), _node(node) {}

    XmlDocument* _document = nullptr;
    Node* _node = nullptr;
};

class XmlDocument {
public:
    static std::unique_ptr<XmlDocument> Read(std::string_view text);  // none when it is malformed
    XmlDocument();
    ~XmlDocument();

    std::string Text() const;
    XmlElement Root();
    XmlElement CreateElement(const std::string& name, const std::string& namespaceUri = "");

private:
    friend class XmlElement;
    struct State;
    std::unique_ptr<State> _state;
};
