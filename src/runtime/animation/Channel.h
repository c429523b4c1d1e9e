// A value that can be moved in small steps: up to four numbers of a transform or of a described member.
#pragma once

#include <array>
#include <string_view>

#include "runtime/core/Component.h"

using Floats = std::array<float, 4>;

class Channel {
public:
    enum class Kind {
        None,
        Position,
        WorldPosition,
        Rotation,
        Scale,
        Active,
        Member
    };  // rotation: Euler numbers, as written

    Channel() = default;
    Channel(Kind kind, Component& target, int axis = -1);  // one axis, or all
    // None when there is no such member or it has no numbers.
    static Channel OfMember(Component& target, std::string_view name, int axis = -1);

    // How many numbers such a member has; 0: it cannot be moved in steps.
    static int CountOf(const Type& type);

    explicit operator bool() const { return _kind != Kind::None && _target; }
    int Count() const { return _axis < 0 ? _count : 1; }
    Floats Read() const;
    void Write(const Floats& numbers) const;
    void Blend(const Floats& numbers, float weight) const;  // with the present ones; rotations go the short way

    Component* Target() const { return _target.Get(); }
    bool operator==(const Channel&) const = default;

private:
    Floats ReadAll() const;
    void WriteAll(const Floats& numbers) const;

    Kind _kind = Kind::None;
    Ref<Component> _target;
    const Member* _member = nullptr;
    int _axis = -1, _count = 0;
    // Euler numbers as last written: a rotation does not keep them.
    mutable Floats _written{};
    mutable bool _isWritten = false;
};

// Blends number by number; the factor is not limited.
Floats Mix(const Floats& a, const Floats& b, float factor);
// The numbers of a value: a number, a vector, a colour.
Floats NumbersOf(const Value& value);
