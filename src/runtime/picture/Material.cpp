/*
 * Stores a material's values by number instead of by name. Id gives each name its number, OnLoaded
 * turns the named values from the file into numbered ones, and the getters search for them and
 * fall back to a default.
 */
#include "runtime/picture/Material.h"

#include <map>

DESCRIBE(Material::NamedValue, void, name, number, colour, vector, texture)
DESCRIBE(Material, DataAsset, _shader, _values)

const MaterialValues::Value* MaterialValues::Find(int id) const {
    for (const Value& value : _values)
        if (value.id == id) return &value;
    return nullptr;
}
MaterialValues::Value& MaterialValues::Entry(int id) {
    if (const Value* found = Find(id)) return const_cast<Value&>(*found);
    // Adding may move the others, so a reference from Entry holds only until the next new one.
    return _values.emplace_back(Value{id, {}, nullptr});
}
float MaterialValues::Number(int id) const { return Vector(id).x; }
Vec4 MaterialValues::Vector(int id) const {
    const Value* value = Find(id);
    return value ? value->vector : Vec4();
}
Colour MaterialValues::ColourOf(int id) const {
    const Value* value = Find(id);
    return value ? Colour{value->vector.x, value->vector.y, value->vector.z, value->vector.w} : Colour();
}
const Ref<Texture>& MaterialValues::TextureOf(int id) const {
    // Lives on, so that a reference to it can be returned.
    static const Ref<Texture> none;
    const Value* value = Find(id);
    return value ? value->texture : none;
}

int Material::Id(std::string_view name) {
    static auto& ids = *new std::map<std::string, int, std::less<>>();
    const auto found = ids.find(name);
    // Numbers count up from 0 in the order names are first asked for, so they may differ between
    // runs and don't belong in files.
    return found != ids.end() ? found->second : ids.emplace(name, int(ids.size())).first->second;
}

Material& Material::Copy() const {
    Material& copy = DataAsset::Make<Material>();
    copy._shader = _shader;
    // Takes the values as they are now, with changes made since loading.
    copy.values = values;
    return copy;
}

// The value that differs from its default is the one that was written.
void Material::OnLoaded() {
    for (const NamedValue& value : _values) {
        const int id = Id(value.name);
        if (value.texture) values.SetTexture(id, value.texture);
        else if (value.colour != Colour()) values.SetColour(id, value.colour);
        else if (value.vector != Vec4()) values.SetVector(id, value.vector);
        else if (value.number != 0) values.SetNumber(id, value.number);
    }
}
