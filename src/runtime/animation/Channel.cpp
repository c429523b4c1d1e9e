/*
 * Gives transforms and described members one common form, four floats, so that they can be read,
 * mixed and written alike. `Read`, `Write` and `Blend` deal with the single axis and leave the
 * rest to `ReadAll` and `WriteAll`, which choose by kind; for members, `FloatsAt` and `PutFloats`
 * convert between the floats and the member's own type. Reading and writing use the target
 * unasked, so a channel must be tested with its bool operator first.
 */
#include "runtime/animation/Channel.h"

#include <cstring>

#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"

namespace {

Floats ToFloats(Vec3 v) { return {v.x, v.y, v.z, 0}; }
Vec3 ToVec3(const Floats& f) { return {f[0], f[1], f[2]}; }

// Types other than int and bool are copied as a run of floats as long as `CountOf` says. For a
// type it does not list that is no bytes, and the zeros stay.
Floats FloatsAt(const Type& type, const void* address) {
    Floats numbers{};
    if (type.Is(TypeOf<int32_t>())) numbers[0] = float(*static_cast<const int32_t*>(address));
    else if (type.Is(TypeOf<bool>())) numbers[0] = *static_cast<const bool*>(address);
    else std::memcpy(numbers.data(), address, size_t(Channel::CountOf(type)) * sizeof(float));
    return numbers;
}

// Mixed numbers seldom hit a whole one, so an int is rounded, halves away from zero: 2.5 becomes
// 3. A bool turns true only above one half.
void PutFloats(const Type& type, void* address, const Floats& numbers) {
    if (type.Is(TypeOf<int32_t>())) *static_cast<int32_t*>(address) = int32_t(std::lround(numbers[0]));
    else if (type.Is(TypeOf<bool>())) *static_cast<bool*>(address) = numbers[0] > 0.5f;
    else std::memcpy(address, numbers.data(), size_t(Channel::CountOf(type)) * sizeof(float));
}

}  // namespace

int Channel::CountOf(const Type& type) {
    static const std::unordered_map<const Type*, int> counts = {
        {&TypeOf<float>(), 1}, {&TypeOf<int32_t>(), 1}, {&TypeOf<bool>(), 1},   {&TypeOf<Vec2>(), 2},
        {&TypeOf<Vec3>(), 3},  {&TypeOf<Vec4>(), 4},    {&TypeOf<Colour>(), 4}, {&TypeOf<Rect>(), 4}};
    const auto found = counts.find(&type);
    return found == counts.end() ? 0 : found->second;
}

Channel::Channel(Kind kind, Component& target, int axis)
    : _kind(kind),
      _target(kind == Kind::Member ? target : target.transform()),
      _axis(axis),
      _count(kind == Kind::Active ? 1 : 3) {}

// Sets the count after construction, because the constructor assumes three numbers for a member.
// Without a usable member the result is an empty channel.
Channel Channel::OfMember(Component& target, std::string_view name, int axis) {
    const Member* member = target.DescribedClass().FindMember(name);
    const int count = member ? CountOf(member->Type()) : 0;
    if (!count) return {};
    Channel channel(Kind::Member, target, axis);
    channel._member = member;
    channel._count = count;
    return channel;
}

// A single axis always travels in the first place: axis 1 of (1, 2, 3) is read as {2, 0, 0, 0}.
Floats Channel::Read() const {
    const Floats all = ReadAll();
    return _axis < 0 ? all : Floats{all[size_t(_axis)]};
}

void Channel::Write(const Floats& numbers) const {
    if (_axis < 0) return WriteAll(numbers);
    // The other axes are read and written back unchanged: 5 on axis 1 turns (1, 2, 3) into (1, 5,
    // 3).
    Floats all = ReadAll();
    all[size_t(_axis)] = numbers[0];
    WriteAll(all);
}

void Channel::Blend(const Floats& numbers, float weight) const {
    // Only a whole rotation is turned as a quaternion; a single axis of it is mixed as a plain
    // number.
    if (_kind != Kind::Rotation || _axis >= 0) return Write(Mix(Read(), numbers, weight));
    Transform& transform = _target->transform();
    transform.SetLocalRotation(Slerp(transform.LocalRotation(), Quat::FromEuler(ToVec3(numbers)), weight));
}

Floats Channel::ReadAll() const {
    const Transform& transform = _target->transform();
    switch (_kind) {
        case Kind::Position: return ToFloats(transform.LocalPosition());
        case Kind::WorldPosition: return ToFloats(transform.Position());
        case Kind::Scale: return ToFloats(transform.LocalScale());
        case Kind::Active: return {float(_target->Object().IsActiveSelf())};
        case Kind::Rotation:
            // Many Euler triples mean the same rotation, so a written 370 might come back as 10
            // and upset a later mix. The remembered numbers count only while the transform still
            // has that rotation; after `Blend` or a change from elsewhere it is asked anew.
            if (_isWritten && SameRotation(Quat::FromEuler(ToVec3(_written)), transform.LocalRotation()))
                return _written;
            return ToFloats(transform.LocalEuler());
        case Kind::Member: {
            const ::Place object = PlaceOf(*_target);
            // A member with a place in memory is read there directly; otherwise its value is
            // fetched through `Get`.
            if (const ::Place place = _member->In(object)) return FloatsAt(*place.type, place.address);
            const Value value = _member->Get(object);
            return FloatsAt(*value.Type(), value.Address());
        }
        default: return {};
    }
}

void Channel::WriteAll(const Floats& numbers) const {
    Transform& transform = _target->transform();
    switch (_kind) {
        case Kind::Position: return transform.SetLocalPosition(ToVec3(numbers));
        case Kind::WorldPosition: return transform.SetPosition(ToVec3(numbers));
        case Kind::Scale: return transform.SetLocalScale(ToVec3(numbers));
        case Kind::Active: return _target->Object().SetActive(numbers[0] > 0.5f);
        case Kind::Rotation:
            _written = numbers;
            _isWritten = true;
            return transform.SetLocalRotation(Quat::FromEuler(ToVec3(numbers)));
        case Kind::Member: {
            const ::Place object = PlaceOf(*_target);
            if (const ::Place place = _member->In(object)) return PutFloats(*place.type, place.address, numbers);
            // Without a place in memory, the value is built complete in its own type first and
            // then handed over in one `Set`.
            Value value;
            PutFloats(_member->Type(), value.Make(_member->Type()), numbers);
            _member->Set(object, value);
            return;
        }
        default: return;
    }
}

Floats Mix(const Floats& a, const Floats& b, float factor) {
    Floats mixed;
    for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = a[i] + (b[i] - a[i]) * factor;
    return mixed;
}

Floats NumbersOf(const Value& value) {
    // No value, or one of a type without numbers, gives zeros.
    return value.IsNone() || !Channel::CountOf(*value.Type()) ? Floats{} : FloatsAt(*value.Type(), value.Address());
}
