// Texts for ids, sizes and labels, patterns with wildcards.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/CollectionExtensions.h"
#include "runtime/picture/Texture.h"

namespace Utils {

// What is no ASCII letter, digit or "_" becomes "_".
std::string MakeSafeIDStr(std::string unsafeIDStr);
std::string MemSizeToString(int64_t bytes, std::string_view numberFormat = "0.0", int minSuffixLength = 0);  // "1.5 KB"
std::string FormatLikeInspectorVariable(std::string_view fieldName);  // "_targetUIScale": "Target UI Scale"

std::vector<std::string> GetWildcardPatternParts(std::string_view pattern, char wildcard = '*');
// The text begins with the first part, ends with the last, and has the others between, in order.
bool TextMatchesWildcardPattern(std::string_view text, const std::vector<std::string>& patternParts);
bool TextMatchesWildcardPattern(std::string_view text, std::string_view pattern, char wildcard = '*');

// Made at run time; who asks destroys it.
Texture& GetSolidTexture(Colour colour, int width = 1, int height = 1);

template <class List>
bool TryGetCommonListElement(const List& listA, const List& listB, typename List::value_type& elemOut) {
    for (const auto& element : listA)
        if (CollectionExtensions::Contains(listB, element)) {
            elemOut = element;
            return true;
        }
    elemOut = {};
    return false;
}

}  // namespace Utils
