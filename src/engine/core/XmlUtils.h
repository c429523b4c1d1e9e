// Finds and changes the elements directly below another one.
#pragma once

#include <functional>
#include <string>

#include "runtime/data/Xml.h"

namespace TovakEngine::XmlUtils {

using Match = std::function<bool(const XmlElement&)>;
using Action = std::function<void(XmlElement&)>;
using Creation = std::function<XmlElement()>;

// The first that fits, or the first of all; none when there is none.
XmlElement FindXmlChild(const XmlElement& parentElem, const Match& match = nullptr);
// One level for each part, separated by "/" or "\"; letter case does not count.
XmlElement FindXmlElement(const XmlElement& parentElem, const std::string& elementPath);
// Changes the first one of that name, or a new one without a namespace.
void SetXmlChild(XmlElement parentElem, const std::string& childName, const Action& setAction = nullptr);
void SetXmlChild(XmlElement parentElem, const Match& match, const Creation& create, const Action& setAction = nullptr);
// Always a new one, in the parent's namespace.
void AddXmlChild(XmlElement parentElem, const std::string& childName, const Action& setAction = nullptr);
void AddXmlChild(XmlElement parentElem, const Creation& create, const Action& setAction = nullptr);
void RemoveXmlChild(XmlElement parentElem, const Match& match);
void RemoveXmlChild(XmlElement parentElem, const std::string& childName);

}  // namespace TovakEngine::XmlUtils
