// Names of the 32 layers, and which of them meet.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/DataAsset.h"

class Layers : public DataAsset {
    DESCRIBED(Layers)
public:
    struct Choosy {
        DESCRIBED(Choosy)
        std::string _layer;
        std::vector<std::string> _meetsOnly;
    };

    static int Number(std::string_view name);  // -1 when unknown
    // Whether things on these layers touch and notice each other.
    static bool Meet(int a, int b) { return MetBy(a) >> (b & 31) & 1; }
    static uint32_t MetBy(int layer);  // a mask
    // A bit for each name.
    static uint32_t Mask(std::initializer_list<std::string_view> names);

private:
    using Masks = std::array<uint32_t, 32>;

    static const Layers* Authored();
    static Masks MasksOfAll();

    std::vector<std::string> _names;
    std::vector<uint32_t> _meets;  // for each layer a mask; those left out meet all
    std::vector<Choosy> _choosy;   // the same by name
};
