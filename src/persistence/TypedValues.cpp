/*
 * Turns saved text into a moment, trying date with time first and then month/day/year alone, with
 * none for missing, empty or unreadable text.
 */
#include "persistence/TypedValues.h"

namespace TovakEngine {

std::optional<DateTime> ParseSavedDateTime(const SaveText& text) {
    if (!text || text->empty()) return std::nullopt;
    const auto time = ParseDateTime(*text);
    return time ? time : ParseDateTime(*text, "MM/dd/yyyy");
}

}  // namespace TovakEngine
