/*
 * Keeps pictures as bytes with the lowest row first, and turns them over when reading and writing
 * files, which begin at the top. A packaged picture learns only its size at first; Bytes() reads
 * the pixels when they are asked for, and ForgetBytes() or Release() drops them when the file can
 * give them back. Changes are gathered as one range of rows. At start-up the kinds are entered
 * with Resources: PNG files as textures or sprites, JSON files as render textures.
 */
#include "runtime/picture/Texture.h"

#include <algorithm>
#include <fstream>

#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

namespace {

// With four bytes a pixel this limits one picture to 256 MiB.
constexpr int LargestSide = 8192;

}  // namespace

std::array<uint8_t, 4> Bytes(Colour c) {
    // The added half rounds to the nearest: 0.5 gives 128. Values outside 0 to 1 are clamped
    // first, as they would not fit into a byte.
    const auto byte = [](float x) { return uint8_t(Clamp01(x) * 255 + 0.5f); };
    return {byte(c.r), byte(c.g), byte(c.b), byte(c.a)};
}

// Looks only at the header and takes over the size, without any pixels. On failure the old size
// stays.
bool Texture::ReadSize(std::string_view bytes) {
    const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
    int width = 0, height = 0, channels = 0;
    if (!stbi_info_from_memory(data, int(bytes.size()), &width, &height, &channels) || width > LargestSide ||
        height > LargestSide)
        return false;
    _width = width, _height = height;
    return true;
}

bool Texture::Read(std::string_view bytes) {
    // The size is looked at first: a few bytes can claim a picture of billions of pixels.
    if (!ReadSize(bytes)) return false;
    const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
    int width = 0, height = 0, channels = 0;
    // The 4 asks for red, green, blue and alpha whatever the file holds, so a row is always width
    // * 4 bytes.
    stbi_uc* pixels = stbi_load_from_memory(data, int(bytes.size()), &width, &height, &channels, 4);
    if (!pixels) return false;
    Resize(width, height);
    const size_t row = size_t(width) * 4;
    // Of three rows, the file's last one, 2, becomes row 0.
    for (size_t y = 0; y < size_t(height); ++y)
        std::copy_n(pixels + (size_t(height) - 1 - y) * row, row, _bytes.begin() + ptrdiff_t(y * row));
    stbi_image_free(pixels);
    return true;
}

std::unique_ptr<Texture> Texture::FromBytes(std::string_view bytes) {
    auto texture = std::make_unique<Texture>();
    return texture->Read(bytes) ? std::move(texture) : nullptr;
}

// Drops the old pixels: all bytes are 0 afterwards, even if the size is the same. Sizes under 1
// become 1.
void Texture::Resize(int width, int height) {
    _width = std::max(width, 1), _height = std::max(height, 1);
    _bytes.assign(size_t(_width) * size_t(_height) * PixelBytes(), 0);
    Upload();
}

void Texture::UploadRows(int first, int count) {
    ++_changes;
    // An empty range means that nothing is waiting. Otherwise the range grows to hold both: rows 2
    // to 5 and then 10 to 12 become 2 to 12, with those between them.
    const bool isFirst = _changedRows.first == _changedRows.end;
    _changedRows = isFirst ? Rows{first, first + count}
                           : Rows{std::min(_changedRows.first, first), std::max(_changedRows.end, first + count)};
}

bool Texture::Save(const std::filesystem::path& file) const {
    const auto& bytes = Bytes();
    const size_t row = size_t(_width) * PixelBytes();
    std::vector<uint8_t> turned(bytes.size());
    for (size_t y = 0; y < size_t(_height); ++y)
        std::copy_n(bytes.begin() + ptrdiff_t((size_t(_height) - 1 - y) * row), row,
                    turned.begin() + ptrdiff_t(y * row));
    // If the file cannot be opened, the stream is already in a failed state and the flush at the
    // end returns false.
    std::ofstream stream(file, std::ios::binary);
    const auto write = [](void* to, void* data, int size) {
        static_cast<std::ofstream*>(to)->write(static_cast<const char*>(data), size);
    };
    return stbi_write_png_to_func(write, &stream, _width, _height, int(PixelBytes()), turned.data(), int(row)) != 0 &&
           stream.flush();  // fails when the disk is full
}

// May read the file, so the first call can be slow. If that fails the result is empty. Do not keep
// the reference beyond ForgetBytes() or Release(), which can empty the bytes.
const std::vector<uint8_t>& Texture::Bytes() const {
    if (_bytes.empty() && !_file.empty()) {
        // Read() goes through Resize() and its upload. The count is put back, because pixels that
        // merely return from the file are no change.
        const uint32_t changes = _changes;
        auto& self = const_cast<Texture&>(*this);
        self.Read(Resources::ReadBytes(_file).value_or(""));
        self._changes = changes;
    }
    return _bytes;
}
void Texture::ForgetBytes() const {
    // Swapping with an empty vector gives the memory back, which clear() would not. Pixels that no
    // file holds, or that differ from it, stay.
    if (!_file.empty() && _isAsInFile) std::vector<uint8_t>().swap(_bytes);
}

Colour Texture::Pixel(int x, int y) const {
    // Outside the picture everything is clear; the edge is not repeated.
    if (x < 0 || y < 0 || x >= _width || y >= _height) return {0, 0, 0, 0};
    const uint8_t* p = &Bytes()[(size_t(y) * size_t(_width) + size_t(x)) * PixelBytes()];
    // SHAPES keeps one byte a pixel, the alpha; the colour counts as white.
    if (_kind == Kind::SHAPES) return {1, 1, 1, float(p[0]) / 255};
    return {float(p[0]) / 255, float(p[1]) / 255, float(p[2]) / 255, float(p[3]) / 255};
}
void Texture::SetPixel(int x, int y, Colour colour) {
    // The range is tested first, so a place outside does not ask for the bytes at all.
    if (x < 0 || y < 0 || x >= _width || y >= _height || WritableBytes().empty()) return;
    const auto bytes = ::Bytes(colour);
    uint8_t* pixel = &_bytes[(size_t(y) * size_t(_width) + size_t(x)) * PixelBytes()];
    if (_kind == Kind::SHAPES) *pixel = bytes[3];
    else std::ranges::copy(bytes, pixel);
}

size_t Texture::MemoryBytes() const {
    // Counts a drawn copy as large as the pixels, in addition to the bytes held here.
    return _bytes.size() + (drawn ? size_t(_width) * size_t(_height) * PixelBytes() : 0);
}

void Texture::Release() {
    drawn.reset();
    // Set before ForgetBytes(), which otherwise would keep changed pixels. Changes to a packaged
    // picture are thus lost and its file is read anew; a picture without a file keeps its bytes.
    _isAsInFile = true;
    ForgetBytes();
}

// ---- packaged ones ----

template <class T>
std::unique_ptr<T> LoadPicture(const std::filesystem::path& file) {
    auto texture = std::make_unique<T>();
    texture->_file = file;
    // Its pixels are read when somebody looks at them: most pictures of the game are not seen in one sitting.
    if (!texture->ReadSize(Resources::ReadBytes(file).value_or(""))) {
        Log::Error(file.string() + " is no picture");
        // Callers get a small clear picture instead of null, so a broken file does not stop the
        // game.
        texture->Resize(8, 8);
    }
    return texture;
}

// Runs while statics are set up, before main; the 0 only gives the constant a value.
static const int kinds = [] {
    Resources::AddKind<Texture>("pictures", ".png", [](const std::filesystem::path& file, const std::string&) {
        return LoadPicture<Texture>(file);
    });
    Resources::AddKind<Sprite>("pictures", ".png", [](const std::filesystem::path& file, const std::string&) {
        return LoadPicture<Sprite>(file);
    });
    // { "width": 256, "height": 256, "until drawn": "ships/Ship00_DeadReconing" }
    const auto renderTexture = [](const std::filesystem::path& file) {
        const auto node = JsonNode::Parse(Resources::ReadBytes(file).value_or(""));
        const auto side = [&](const char* name) {
            const auto& value = node->Member(name);
            // A missing side is 256; 0 becomes 1 and 10000 becomes 8192.
            return value ? std::clamp(value->Int(), 1, LargestSide) : 256;
        };
        auto texture = std::make_unique<RenderTexture>(side("width"), side("height"));
        if (const auto& picture = node->Member("until drawn"))
            texture->SetUntilDrawn(Resources::Load<Texture>(picture->AsText()));
        return texture;
    };
    Resources::AddKind<RenderTexture>("pictures", ".json", [=](const std::filesystem::path& file, const std::string&) {
        return renderTexture(file);
    });
    // The same files again under Texture, so that code which asks for a plain texture can be given
    // a render texture.
    Resources::AddKind<Texture>("pictures", ".json",
                                [=](const std::filesystem::path& file, const std::string&) -> std::unique_ptr<Texture> {
                                    return renderTexture(file);
                                });
    return 0;
}();
