#include "runtime/core/Layers.h"

#include "runtime/core/Log.h"

DESCRIBE(Layers, DataAsset, _names, _meets)

const Layers* Layers::Authored() {
    static const Layers* const layers = Resources::Load<Layers>("Layers");  // asked for every pair that comes near
    return layers;
}

int Layers::Number(std::string_view name) {
    const Layers* layers = Authored();
    if (!layers) return -1;
    const auto found = std::find(layers->_names.begin(), layers->_names.end(), name);
    return found == layers->_names.end() || name.empty() ? -1 : int(found - layers->_names.begin());
}

bool Layers::Meet(int a, int b) {
    const Layers* layers = Authored();
    const auto allows = [&](int from, int to) {
        const size_t index = size_t(from & 31);
        return !layers || index >= layers->_meets.size() || layers->_meets[index] >> (to & 31) & 1;
    };
    return allows(a, b) && allows(b, a);
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (const std::string_view name : names) {
        const int number = Number(name);
        if (number >= 0) mask |= 1u << number;
        else Log::Error("There is no layer \"" + std::string(name) + "\"");
    }
    return mask;
}
