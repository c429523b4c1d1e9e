/*
 * Turns layer names into bits and works out which of the 32 layers meet, from one asset that is
 * loaded once. Number finds a name's place in the list, and Mask gathers such places as bits.
 * MetBy answers from a table that MasksOfAll fills at the first question, so later changes to the
 * asset have no effect on it.
 */
#include "runtime/core/Layers.h"

#include "runtime/core/Log.h"

DESCRIBE(Layers, DataAsset, _names, _meets, _choosy)
DESCRIBE(Layers::Choosy, void, _layer, _meetsOnly)

const Layers* Layers::Authored() {
    static const Layers* const layers = Resources::Load<Layers>("Layers");
    return layers;
}

int Layers::Number(std::string_view name) {
    const Layers* layers = Authored();
    if (!layers) return -1;
    const auto found = std::find(layers->_names.begin(), layers->_names.end(), name);
    // An empty name is unknown even if the list has an empty entry.
    return found == layers->_names.end() || name.empty() ? -1 : int(found - layers->_names.begin());
}

Layers::Masks Layers::MasksOfAll() {
    Masks masks;
    masks.fill(~0u);
    const Layers* layers = Authored();
    if (!layers) return masks;
    std::copy_n(layers->_meets.begin(), std::min(layers->_meets.size(), masks.size()), masks.begin());
    for (const Choosy& choosy : layers->_choosy) {
        const int number = Number(choosy._layer);
        if (number < 0) {
            Log::Error("There is no layer \"" + choosy._layer + "\"");
            continue;
        }
        // Replaces what _meets gave: a layer that meets only number 5 ends with 1 << 5 = 32.
        masks[size_t(number)] = 0;
        for (const std::string& met : choosy._meetsOnly) masks[size_t(number)] |= Mask({met});
    }
    // Both must want it.
    for (size_t a = 0; a < masks.size(); ++a)
        for (size_t b = 0; b < masks.size(); ++b)
            if (!(masks[a] >> b & 1)) masks[b] &= ~(1u << a);
    return masks;
}

uint32_t Layers::MetBy(int layer) {
    static const Masks masks = MasksOfAll();  // asked for every pair that comes near
    // The index wraps to stay inside the table: 33 reads layer 1.
    return masks[size_t(layer & 31)];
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
