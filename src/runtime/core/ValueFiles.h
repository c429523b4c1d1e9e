// Values of described types in JSON files: numbers, texts, enumerations by name or number, vectors and colours as
// lists, records as objects, references as text.
#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "runtime/core/Component.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Type.h"

// Where a value is being read: it knows what references mean there, and names the place in messages.
class ReadContext {
public:
    explicit ReadContext(std::string file) : _file(std::move(file)) {}
    virtual ~ReadContext() = default;

    // What a reference text means to a reference of that type; none, after a warning, when nothing fits.
    virtual Referable* Resolve(const std::string& text, const Type& reference);

    void Warn(const std::string& problem) const;
    void Error(const std::string& problem) const;

    // What is being read now; messages name it.
    const std::string& File() const { return _file; }
    std::string object;
    Component* component = nullptr;
    const Type* type = nullptr;
    std::string member;

protected:
    std::string Where() const;

private:
    std::string _file;
};

// Names objects in a file that is being written.
class WriteContext {
public:
    virtual ~WriteContext() = default;
    // The text for a reference to that target; empty: none.
    virtual std::string NameOf(Referable& target) = 0;
};

// False, after a warning, and nothing written where the node does not fit the type.
bool ReadValue(const Type& type, void* to, const JsonNode& node, ReadContext& context);
// All members that the node names; each that is unknown or does not fit gives a warning, and keeps its value.
void ReadMembers(Place object, const JsonNode& node, ReadContext& context);
void WriteValue(const Type& type, const void* from, JsonWriter& writer, WriteContext& context);
void WriteMembers(Place object, JsonWriter& writer, WriteContext& context);

// Which new object or component stands for which old one.
class Counterparts {
public:
    void Add(const Referable& old, Referable& made) { _made.emplace(&old, &made); }
    Referable* Of(const Referable& old) const {
        const auto found = _made.find(&old);
        return found == _made.end() ? nullptr : found->second;
    }

private:
    std::unordered_map<const Referable*, Referable*> _made;
};

// Turns references to old things, also inside records and lists, to their counterparts; all others stay.
void MoveReferences(const Type& type, void* value, const Counterparts& counterparts);
void MoveReferences(Place object, const Counterparts& counterparts);  // in all its members
