#include "engine/core/XmlUtils.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/core/Text.h"

namespace TovakEngine::XmlUtils {

namespace {

Match IsNamed(const std::string& name) {
    return [name](const XmlElement& element) { return element.Name() == name; };
}

}  // namespace

XmlElement FindXmlChild(const XmlElement& parentElem, const Match& match) {
    for (const XmlElement& child : parentElem.Children())
        if (child.IsElement() && (!match || match(child))) return child;
    return {};
}

XmlElement FindXmlElement(const XmlElement& parentElem, const std::string& elementPath) {
    if (elementPath.empty()) return {};
    std::string path = elementPath;
    std::replace(path.begin(), path.end(), '\\', '/');
    XmlElement element = parentElem;
    for (const std::string& part : Split(path, '/')) {
        element = FindXmlChild(element, [&](const XmlElement& e) { return SameIgnoringCase(e.Name(), part); });
        if (!element) return {};
    }
    return element;
}

void SetXmlChild(XmlElement parentElem, const Match& match, const Creation& create, const Action& setAction) {
    XmlElement child = FindXmlChild(parentElem, match);
    if (!child) return AddXmlChild(parentElem, create, setAction);
    if (setAction) setAction(child);
}
void SetXmlChild(XmlElement parentElem, const std::string& childName, const Action& setAction) {
    const auto create = [&] {
        XmlElement child = parentElem.Document()->CreateElement(childName);
        if (!parentElem.NamespaceUri().empty()) child.SetAttribute("xmlns", "");  // or it would take the parent's
        return child;
    };
    SetXmlChild(parentElem, IsNamed(childName), create, setAction);
}

void AddXmlChild(XmlElement parentElem, const Creation& create, const Action& setAction) {
    XmlElement child = create();
    if (!child) throw std::runtime_error("Failed to create child element");
    parentElem.Append(child);
    if (setAction) setAction(child);
}
void AddXmlChild(XmlElement parentElem, const std::string& childName, const Action& setAction) {
    AddXmlChild(
        parentElem, [&] { return parentElem.Document()->CreateElement(childName, parentElem.NamespaceUri()); },
        setAction);
}

void RemoveXmlChild(XmlElement parentElem, const Match& match) {
    if (XmlElement child = FindXmlChild(parentElem, match)) parentElem.Remove(child);
}
void RemoveXmlChild(XmlElement parentElem, const std::string& childName) {
    RemoveXmlChild(parentElem, IsNamed(childName));
}

}  // namespace TovakEngine::XmlUtils
