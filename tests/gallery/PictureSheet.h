// Many small pictures of a motion in one.
#pragma once

#include <algorithm>

#include "runtime/core/Game.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Texture.h"

// Collects screen pictures of one size in a grid, from the top left, row by row. Creating one sets
// the screen to the size of a single picture, and Add counts on the screen keeping it. Places that
// were never filled stay as the texture was created.
class PictureSheet {
public:
    static constexpr int Width = 640, Height = 360;  // of each, when nothing else is said

    PictureSheet(int columns, int rows, int width = Width, int height = Height)
        : _columns(columns), _rows(rows), _width(width), _height(height), _sheet(columns * width, rows * height) {
        Screen::SetResolution(width, height);
    }
    bool IsFull() const { return _count >= _columns * _rows; }

    // What is on the screen, into the next place.
    void Add() {
        const auto picture = Screen::ReadPicture();
        if (!picture || IsFull()) return;
        // The first pictures go to the highest row: in a sheet of 3 by 4 the fifth one gets column
        // 1 and row 4 - 1 - 1 = 2.
        const int column = _count % _columns, row = _rows - 1 - _count / _columns;
        ++_count;
        const size_t line = size_t(_width) * 4;
        for (int y = 0; y < _height; ++y)
            std::copy_n(picture->Bytes().begin() + std::ptrdiff_t(size_t(y) * line), line,
                        _sheet.WritableBytes().begin() +
                            (std::ptrdiff_t(row * _height + y) * _sheet.Width() + column * _width) * 4);
    }
    bool Save(const std::string& file) { return _sheet.Save(file); }

private:
    int _columns, _rows, _width, _height, _count = 0;
    Texture _sheet;
};
