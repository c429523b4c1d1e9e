// How a surface looks: a shader and named values for it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/picture/Texture.h"

// Named values. What is missing reads 0, white or none.
class MaterialValues {
public:
    struct Value {
        int id;
        Vec4 vector;  // also a colour or, in x, a number
        Ref<Texture> texture;
    };

    float Number(int id) const;
    Colour ColourOf(int id) const;
    Vec4 Vector(int id) const;
    const Ref<Texture>& TextureOf(int id) const;
    void SetNumber(int id, float value) { Entry(id).vector = {value, 0, 0, 0}; }
    void SetColour(int id, Colour value) { Entry(id).vector = {value.r, value.g, value.b, value.a}; }
    void SetVector(int id, Vec4 value) { Entry(id).vector = value; }
    void SetTexture(int id, const Ref<Texture>& value) { Entry(id).texture = value; }
    const Value* Find(int id) const;
    bool IsEmpty() const { return _values.empty(); }
    void Clear() { _values.clear(); }

private:
    Value& Entry(int id);
    std::vector<Value> _values;  // few: searched one by one
};

class Material : public DataAsset {
    DESCRIBED(Material)
public:
    enum class Shader { model, ground, unlit, card, slime, flow, particle, text };
    // A value as it stands in a file: one of the four.
    struct NamedValue {
        DESCRIBED(NamedValue)
        std::string name;
        float number = 0;
        Colour colour;
        Vec4 vector;
        Ref<Texture> texture;
    };

    // The same number for a name all the time; works before there is any material.
    static int Id(std::string_view name);

    Shader GetShader() const { return _shader; }
    MaterialValues values;
    Material& Copy() const;
    void OnLoaded() override;

private:
    Shader _shader = Shader::model;
    std::vector<NamedValue> _values;
};
DESCRIBE_ENUM(Material::Shader, model, ground, unlit, card, slime, flow, particle, text)
