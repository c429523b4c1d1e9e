// Keeps the marked members of an object in the preferences.
#pragma once

#include <string>

#include "engine/data/ExposeUI.h"

namespace ExposePrefs {

class Attribute : public ExposeAttribute {
public:
    using ExposeAttribute::ExposeAttribute;
};

inline std::string GetFullKey(const std::string& rootKey, const DataPath& displayPath) {
    return rootKey + "_" + displayPath._pFullPath();
}
// Texts, 32-bit integers and floats, and bools come back; others are only saved.
void LoadObject(const std::string& rootKey, Place object);
void SaveObject(const std::string& rootKey, Place object);

}  // namespace ExposePrefs
