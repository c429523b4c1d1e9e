// Pictures in memory. Rows go from below upwards, as on the screen.
#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Maths.h"

std::array<uint8_t, 4> Bytes(Colour colour);  // as pictures and meshes hold it

class Texture : public Resource {
public:
    Texture() = default;
    // SHAPES: one byte for each pixel, how opaque it is; COLOURS: four.
    enum class Kind { COLOURS, SHAPES };
    explicit Texture(int width, int height, Kind kind = Kind::COLOURS) : _kind(kind) {
        Resize(width, height);
    }  // clear
    // PNG or JPEG; none when it cannot be read.
    static std::unique_ptr<Texture> FromBytes(std::string_view bytes);
    bool Save(const std::filesystem::path& file) const;  // as PNG

    Kind GetKind() const { return _kind; }
    int Width() const { return _width; }
    int Height() const { return _height; }
    Colour Pixel(int x, int y) const;
    void SetPixel(int x, int y, Colour colour);  // seen after Upload
    void Upload() { UploadRows(0, _height); }
    void UploadRows(int first, int count);  // when the others are as they were

    bool Repeats() const { return _repeats; }  // beyond its edges
    void SetRepeats(bool repeats) { _repeats = repeats; }

    void Release() override;  // a packaged picture is loaded again by the next drawing
    size_t MemoryBytes() const override;
    // Loaded if they are not there.
    const std::vector<uint8_t>& Bytes() const;
    std::vector<uint8_t>& WritableBytes() {
        Bytes();
        _isAsInFile = false;
        return _bytes;
    }
    void ForgetBytes() const;  // if they can be loaded again
    uint32_t Changes() const { return _changes; }
    struct Rows {
        int first, end;
    };
    Rows TakeChangedRows() const { return std::exchange(_changedRows, {0, 0}); }

    // What drawing keeps for it.
    struct Drawn {
        virtual ~Drawn() = default;
        bool IsUsable() const { return context == Context; }  // not after the window it was made for

        const int context = Context;
        static inline int Context = 0;
    };
    mutable std::unique_ptr<Drawn> drawn;

protected:
    void Resize(int width, int height);
    template <class T>
    friend std::unique_ptr<T> LoadPicture(const std::filesystem::path& file);

    int _width = 0, _height = 0;

private:
    bool ReadSize(std::string_view bytes);
    size_t PixelBytes() const { return _kind == Kind::SHAPES ? 1 : 4; }
    bool Read(std::string_view bytes);

    Kind _kind = Kind::COLOURS;
    mutable std::vector<uint8_t> _bytes;
    std::filesystem::path _file;  // of a packaged one
    bool _isAsInFile = true;
    uint32_t _changes = 0;
    bool _repeats = false;
    mutable Rows _changedRows{0, 0};
};

// A packaged picture for images.
class Sprite : public Texture {};

// A picture that cameras draw into; keeps the last one. Packaged as pictures/<name>.json.
class RenderTexture : public Texture {
public:
    RenderTexture() : RenderTexture(256, 256) {}
    RenderTexture(int width, int height) { _width = width, _height = height; }
    RenderTexture& Copy() const { return Resources::Make<RenderTexture>(_width, _height); }  // of the same size

    // Shown as long as no camera has drawn into it.
    const Ref<Texture>& UntilDrawn() const { return _untilDrawn; }
    void SetUntilDrawn(const Ref<Texture>& picture) { _untilDrawn = picture; }

private:
    Ref<Texture> _untilDrawn;
};
