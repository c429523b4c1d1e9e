// Members of objects by name, and arrays and lists by index.
#pragma once

#include <functional>
#include <string>

#include "runtime/core/Type.h"
#include "runtime/core/Value.h"

namespace Extensions {

using MemberPredicate = std::function<bool(const Member&)>;

// The object that a reference points to, or none; any other place itself.
Place Follow(Place place);

// ---- arrays and lists; other types have size 0 and no elements ----

bool IsArrayOrList(const Type& type);
size_t GetArrayOrListSize(Place target);
Value GetArrayOrListElement(Place target, size_t index);
// False, and nothing stored, for an element of another type.
bool SetArrayOrListElement(Place target, size_t index, const Value& value);
const Type* GetArrayOrListElementType(const Type& type);

// ---- members; the most basic class that declares the name wins, and a field wins over a property ----

const Member* GetFieldInfo(const Type& type, std::string_view name);
const Member* GetPropertyInfo(const Type& type, std::string_view name);
const Member* FindFieldOrProperty(const Type& type, std::string_view name);
// A field that fails its test does not hide a property of the same name.
bool HasFieldOrProperty(const Type& type, std::string_view name, const MemberPredicate& fieldPredicate,
                        const MemberPredicate& propertyPredicate);
// Declared as exactly that type, or as any when none is given.
bool HasFieldOrProperty(const Type& type, std::string_view name, const Type* memberType = nullptr);

Value GetFieldOrProperty(Place target, std::string_view name, bool logErrorIfNotFound = true);
const Type* GetFieldOrPropertyType(const Type& type, std::string_view name, bool logErrorIfNotFound = true);
// Arrays and lists are copied element by element, whichever of the two the member is; it never shares the caller's.
bool SetFieldOrProperty(Place target, std::string_view name, const Value& value, bool logErrorIfNotFound = true);

}  // namespace Extensions
