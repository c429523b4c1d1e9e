// Several pictures in one file, row by row.
#pragma once

#include <algorithm>
#include <string>

#include "runtime/picture/Screen.h"
#include "runtime/picture/Texture.h"

class Sheet {
public:
    // Each so wide and high; the screen takes that size.
    Sheet(int columns, int rows, int width = 640, int height = 360)
        : _columns(columns), _rows(rows), _sheet(columns * width, rows * height) {
        Screen::SetResolution(width, height);
    }

    // What is on the screen becomes the next picture.
    void Add() {
        const auto part = Screen::ReadPicture();
        if (!part || _next == _columns * _rows) return;
        const int column = _next % _columns, row = _rows - 1 - _next / _columns;
        ++_next;
        const size_t width = size_t(part->Width()) * 4;
        for (int y = 0; y < part->Height(); ++y)
            std::copy_n(part->Bytes().begin() + std::ptrdiff_t(size_t(y) * width), width,
                        _sheet.WritableBytes().begin() +
                            (std::ptrdiff_t(row * part->Height() + y) * _sheet.Width() + column * part->Width()) * 4);
    }
    bool Save(const std::string& file) { return _sheet.Save(file); }

private:
    int _columns, _rows, _next = 0;
    Texture _sheet;
};
