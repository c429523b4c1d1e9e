/*
 * Finds and opens font files with FreeType, gives each a HarfBuzz shaper, and tells which of a
 * font's faces know a character. Open faces are shared by file name among all fonts. A font
 * collects its faces at the first question, in the order of its files, and borrows those of
 * Usual() when none opens. Answers for characters are then remembered in each font.
 */
#include "runtime/interface/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <harfbuzz/hb-ft.h>

#include <filesystem>
#include <map>

#include "runtime/core/Log.h"

DESCRIBE(Font, DataAsset, _files, _lineHeight)

namespace {

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) Log::Error("Fonts cannot be read");
        return made;
    }();
    return library;
}

// None when it is missing or broken.
Font::Face* Open(const std::string& file) {
    // Never destroyed, and a map does not move its entries when it grows, so the pointers handed
    // out stay valid. Failures are not remembered: the next font that names the file tries again
    // and logs again.
    static auto& opened = *new std::map<std::string, Font::Face>();
    if (const auto known = opened.find(file); known != opened.end()) return &known->second;
    FT_Face face = nullptr;
    if (FT_New_Face(Library(), Font::FindFile(file).c_str(), 0, &face) != 0) {
        Log::Error("The font " + file + " is missing or broken");
        return nullptr;
    }
    // Must come before the shaper is made, which takes its scale from the face's current size. A
    // width of 0 means the same as the height.
    FT_Set_Pixel_Sizes(face, 0, Font::PixelSize);
    hb_font_t* shaper = hb_ft_font_create_referenced(face);
    hb_ft_font_set_load_flags(shaper, FT_LOAD_NO_HINTING);
    return &opened.emplace(file, Font::Face{face, shaper}).first->second;
}

}  // namespace

// A packaged file wins over a system one. When neither exists the path is empty, and opening it
// fails in Open().
std::filesystem::path Font::FindFile(const std::string& name) {
    // The system's folders are walked once, at the first call; fonts installed later are not
    // noticed. Of several files with the same name, the first one met is kept. A missing folder
    // just adds nothing.
    static auto& known = *new std::map<std::string, std::filesystem::path>([] {
        std::map<std::string, std::filesystem::path> files;
        std::error_code error;
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"})
            for (auto entry = std::filesystem::recursive_directory_iterator(folder, error);
                 entry != std::filesystem::recursive_directory_iterator(); entry.increment(error))
                files.emplace(entry->path().filename().string(), entry->path());
        return files;
    }());
    const auto packaged = Resources::Folder() / "fonts" / name;
    if (std::filesystem::exists(packaged)) return packaged;
    const auto found = known.find(name);
    return found == known.end() ? std::filesystem::path() : found->second;
}

// Index 0 is FreeType's glyph for missing characters.
bool Font::Face::Knows(char32_t character) const { return FT_Get_Char_Index(letters, character) != 0; }

const std::vector<Font::Face*>& Font::Faces() const {
    // Set before the work, so the files are tried once even if all fail, and later changes to
    // _files have no effect.
    if (std::exchange(_isOpen, true)) return _faces;
    for (const std::string& file : _files)
        if (Face* face = Open(file)) _faces.push_back(face);
    // The usual font must not borrow from itself.
    if (_faces.empty() && this != &Usual()) _faces = Usual().Faces();
    // FacesThatKnow() has 64 bits, one for each face.
    if (_faces.size() > 64) _faces.resize(64);
    return _faces;
}

uint64_t Font::FacesThatKnow(char32_t character) const {
    const auto [entry, isNew] = _known.try_emplace(character, 0);
    // Faces() in the condition fills _faces before it is indexed. If faces 0 and 2 know the
    // character, the result is 1 + 4 = 5. A 0 is remembered too, so unknown characters are not
    // looked up again.
    if (isNew)
        for (size_t i = 0; i < Faces().size(); ++i) entry->second |= uint64_t(_faces[i]->Knows(character)) << i;
    return entry->second;
}

Font& Font::Usual() {
    static Font& usual = []() -> Font& {
        if (Font* packaged = Resources::Load<Font>("Fonts/Usual")) return *packaged;
        Font& made = DataAsset::Make<Font>();
        made._files = {"NotoSans-Bold.ttf",     "NotoSansArabic-Bold.ttf",     "NotoSansHebrew-Bold.ttf",
                       "NotoSansThai-Bold.ttf", "NotoSansDevanagari-Bold.ttf", "NotoSansCJK-Bold.ttc"};
        return made;
    }();
    return usual;
}
