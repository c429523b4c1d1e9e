// Names of the 32 layers, and which of them meet.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/DataAsset.h"

class Layers : public DataAsset {
    DESCRIBED(Layers)
public:
    static int Number(std::string_view name);  // -1 when unknown
    static bool Meet(int a, int b);            // whether things on these layers touch and notice each other
    // A bit for each name.
    static uint32_t Mask(std::initializer_list<std::string_view> names);

private:
    static const Layers* Authored();

    std::vector<std::string> _names;
    std::vector<uint32_t> _meets;  // for each layer a mask; those left out meet all
};
