// Font files, for the letters of all languages.
#pragma once

#include <filesystem>
#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/core/DataAsset.h"

struct FT_FaceRec_;
struct hb_font_t;

// Its files are tried in order for each letter.
class Font : public DataAsset {
    DESCRIBED(Font)
public:
    static constexpr int PixelSize = 44;  // in which letters are measured and kept; the game draws them at any size

    // An open file. Stays open for the whole run, and serves all fonts that name it.
    struct Face {
        FT_FaceRec_* letters;
        hb_font_t* shaper;
        bool Knows(char32_t character) const;
    };

    // The game's usual one; a plain stand-in where there is none.
    static Font& Usual();
    // A packaged or a system font, whatever folder it lies in.
    static std::filesystem::path FindFile(const std::string& name);
    const std::vector<Face*>& Faces() const;
    bool Holds(char32_t character) const { return FacesThatKnow(character) != 0; }
    // One bit for each face.
    uint64_t FacesThatKnow(char32_t character) const;
    float LineHeight() const { return _lineHeight; }  // in shares of the font size

private:
    std::vector<std::string> _files;  // names below the folders of the system's fonts
    float _lineHeight = 1.2f;
    mutable std::vector<Face*> _faces;
    mutable bool _isOpen = false;
    mutable std::unordered_map<char32_t, uint64_t> _known;
};
