/*
 * Reads and writes lists of records in the binary serialization format of .NET. Reading has two
 * passes: Graph takes in the whole stream and keeps its objects by id, then Fill and FillRecord
 * copy from them into places, matching members by name. Two passes are needed because a reference
 * may stand before the object it means. Writer goes the other way and queues lists and arrays, so
 * that they follow what refers to them. Problems in the stream are thrown as ByteError and end in
 * ReadRecords.
 */
#include "runtime/data/Nrbf.h"

#include <cmath>
#include <deque>
#include <map>
#include <memory>
#include <unordered_map>

#include "runtime/core/Enum.h"
#include "runtime/core/Log.h"
#include "runtime/core/Value.h"

namespace {

// Limits both the recursion while parsing and the one while filling, where references could
// otherwise lead round in a circle.
constexpr int MostNesting = 64;
constexpr int32_t MostEntries = 1'000'000;

// The numbers are those of the stream, so they must not change.
enum Record : uint8_t {
    HEADER = 0,
    CLASS_AGAIN = 1,
    SYSTEM_CLASS = 4,
    CLASS = 5,
    TEXT = 6,
    ARRAY = 7,
    REFERENCE = 9,
    EMPTY = 10,
    END = 11,
    LIBRARY = 12,
    FEW_EMPTY = 13,
    MANY_EMPTY = 14,
    PLAIN_ARRAY = 15,
    OBJECT_ARRAY = 16,
    TEXT_ARRAY = 17,
};
// What stands in a member or entry.
enum class Holds : uint8_t { PLAIN = 0, TEXT, OBJECT, SYSTEM_CLASS, CLASS, OBJECTS, TEXTS, PLAIN_ARRAY };
// Plain kinds, by their number in the stream.
enum class Plain : uint8_t {
    BOOL = 1,
    BYTE = 2,
    DOUBLE = 6,
    INT16 = 7,
    INT32 = 8,
    INT64 = 9,
    INT8 = 10,
    FLOAT = 11,
    UINT16 = 14,
    UINT32 = 15,
    UINT64 = 16
};

// The defaults suit entries that are records of their own; the plain kind matters only where a
// plain value or an array of them is announced.
struct Kind {
    Holds holds = Holds::OBJECT;
    Plain plain = Plain::INT32;
};
// Names and kinds have the same length and order. Objects of one class share a shape.
struct Shape {  // of a class
    std::vector<std::string> names;
    std::vector<Kind> kinds;
};

// A number, a reference to an object by its id, or nothing. Numbers are kept both as real and as
// whole, so that the target type can choose later.
struct Entry {
    enum { NONE, NUMBER, OBJECT } is = NONE;
    double real = 0;
    int64_t whole = 0;
    int32_t id = 0;
};
// For a class, the entries lie in the order of the shape's names; for an array, in order of index.
struct Object {
    std::shared_ptr<const Shape> shape;  // of a class; else it is an array or a text
    std::vector<Entry> entries;
    std::string text;
    bool isText = false;
};

// Parses everything in its constructor and is only looked up afterwards. The position in the
// stream and the count of pending empty entries are shared by the private methods, which must
// therefore run strictly in stream order.
class Graph {
public:
    explicit Graph(std::span<const uint8_t> bytes) : _reader(bytes) {
        Expect(_reader.Byte() == HEADER, "it has no header");
        root = _reader.Int32();
        // The same numbers that Writer puts behind the root's id: -1, then version 1 and 0.
        Expect(_reader.Int32() == -1 && _reader.Int32() == 1 && _reader.Int32() == 0, "it has another version");
        // Objects are stored by Keep as a side effect, so the results are dropped here. Only the
        // end record stops the loop; a stream that breaks off makes the reader throw.
        while (ReadRecord(0).has_value()) {
        }
    }

    // Null for an empty entry, for a number and for an id that no object has, so callers treat
    // these alike.
    const Object* Of(const Entry& entry) const {
        const auto found = entry.is == Entry::OBJECT ? _objects.find(entry.id) : _objects.end();
        return found == _objects.end() ? nullptr : &found->second;
    }
    const Object* Root() const {
        const auto found = _objects.find(root);
        return found == _objects.end() ? nullptr : &found->second;
    }
    // Null for arrays and texts as well, since they have no shape. The pointer leads into the
    // object and is good as long as the graph is.
    static const Entry* Member(const Object& object, std::string_view name) {
        for (size_t i = 0; object.shape && i < object.shape->names.size(); ++i)
            if (object.shape->names[i] == name) return &object.entries[i];
        return nullptr;
    }
    // The entries of a list object: those of its array that are in use.
    std::span<const Entry> List(const Object& object) const {
        const Entry *items = Member(object, "_items"), *size = Member(object, "_size");
        Expect(items && size, "a list has no _items or _size");
        const Object* array = Of(*items);
        if (!array) return {};
        // The array may have spare room: with 4 entries and a _size of 3, the first 3 are
        // returned.
        Expect(size->whole >= 0 && size_t(size->whole) <= array->entries.size(), "a list is longer than its array");
        return std::span(array->entries).first(size_t(size->whole));
    }

    static void Expect(bool isTrue, const char* problem) {
        if (!isTrue) throw ByteError(problem);
    }

private:
    Entry ReadPlain(Plain kind) {
        Entry entry;
        entry.is = Entry::NUMBER;
        const auto whole = [&](int64_t value) { entry.whole = value, entry.real = double(value); };
        const auto real = [&](double value) {
            entry.real = value;
            // Converting a double that does not fit into int64_t is undefined, hence the limit.
            // NaN fails the comparison too and gives 0.
            entry.whole = std::abs(value) < 9e18 ? int64_t(value) : 0;
        };
        const auto two = [&] { return uint16_t(_reader.Byte() | _reader.Byte() << 8); };
        switch (kind) {
            case Plain::BOOL:
            case Plain::BYTE: whole(_reader.Byte()); break;
            case Plain::INT8: whole(int8_t(_reader.Byte())); break;
            case Plain::INT16: whole(int16_t(two())); break;
            case Plain::UINT16: whole(two()); break;
            case Plain::INT32: whole(_reader.Int32()); break;
            case Plain::UINT32: whole(_reader.UInt32()); break;
            case Plain::INT64:
            case Plain::UINT64: whole(_reader.Int64()); break;
            case Plain::FLOAT: real(_reader.Float()); break;
            case Plain::DOUBLE: real(_reader.Double()); break;
            // The width of an unknown kind is unknown as well, so reading cannot go on behind it.
            default: Expect(false, "it holds plain values of an unknown kind");
        }
        return entry;
    }

    // Reads what follows a kind in a description. Only the plain kind is kept; names and library
    // ids are read to move past them.
    void ReadAddition(Kind& kind) {
        switch (kind.holds) {
            case Holds::PLAIN:
            case Holds::PLAIN_ARRAY: kind.plain = Plain(_reader.Byte()); break;
            case Holds::SYSTEM_CLASS: _reader.Text(); break;
            case Holds::CLASS:
                _reader.Text();
                _reader.Int32();
                break;
            default: Expect(kind.holds <= Holds::PLAIN_ARRAY, "it holds members of an unknown kind");
        }
    }

    Entry ReadClass(bool hasLibrary, int depth) {
        const int32_t id = _reader.Int32();
        _reader.Text();
        const int32_t count = _reader.Int32();
        // Each name takes at least one byte, so a count above the remaining bytes is refused
        // before the loops start.
        Expect(count >= 0 && size_t(count) <= _reader.Remaining(), "a class has too many members");
        auto shape = std::make_shared<Shape>();
        // The stream holds all names, then all kinds, then all additions, so these loops cannot be
        // merged.
        for (int32_t i = 0; i < count; ++i) shape->names.push_back(_reader.Text());
        for (int32_t i = 0; i < count; ++i) shape->kinds.push_back({Holds(_reader.Byte()), Plain::INT32});
        for (Kind& kind : shape->kinds) ReadAddition(kind);
        if (hasLibrary) _reader.Int32();
        // Stored before the members are read, because an object inside this one may already refer
        // to the class by this id.
        _shapes[id] = shape;
        return ReadMembers(id, shape, depth);
    }

    Entry ReadMembers(int32_t id, const std::shared_ptr<const Shape>& shape, int depth) {
        Object object{shape, {}, "", false};
        object.entries.reserve(shape->kinds.size());
        // Plain values lie bare in the stream; all else is a record with its own leading byte.
        for (const Kind& kind : shape->kinds)
            object.entries.push_back(kind.holds == Holds::PLAIN ? ReadPlain(kind.plain) : ReadOne(depth + 1));
        return Keep(id, std::move(object));
    }

    // Stores the object and returns a reference to it, so a nested object looks the same to Fill
    // as one that is referred to. A later object with the same id replaces the earlier one.
    Entry Keep(int32_t id, Object object) {
        _objects[id] = std::move(object);
        Entry entry;
        entry.is = Entry::OBJECT;
        entry.id = id;
        return entry;
    }

    Entry ReadEntries(int32_t id, int32_t length, Kind kind, int depth) {
        Expect(length >= 0 && length <= MostEntries, "an array is too long");
        Object array;
        // Grows entry by entry without reserving the announced length. After a record for several
        // empty entries, the count in _empty is used up before another record is read.
        while (int32_t(array.entries.size()) < length) {
            if (kind.holds == Holds::PLAIN) array.entries.push_back(ReadPlain(kind.plain));
            else if (_empty > 0) --_empty, array.entries.emplace_back();
            else array.entries.push_back(ReadOne(depth + 1));
        }
        return Keep(id, std::move(array));
    }

    // A record that stands for a value; libraries may lie before it.
    Entry ReadOne(int depth) {
        // Top-level records have depth 0 and each member or entry adds 1, so 63 is the deepest
        // that is read.
        Expect(depth < MostNesting, "it is nested too deeply");
        const auto entry = ReadRecord(depth);
        // The end record is fine between top-level records, but not where a value is due.
        Expect(entry.has_value(), "it ends too early");
        return *entry;
    }

    // None at the end.
    std::optional<Entry> ReadRecord(int depth) {
        uint8_t record = _reader.Byte();
        // Library records carry no value; their id and name are read and dropped.
        while (record == LIBRARY) {
            _reader.Int32();
            _reader.Text();
            record = _reader.Byte();
        }
        switch (record) {
            case END: return std::nullopt;
            case CLASS: return ReadClass(true, depth);
            case SYSTEM_CLASS: return ReadClass(false, depth);
            case CLASS_AGAIN: {
                const int32_t id = _reader.Int32();
                // The second id is that of the object which came with the class description, not
                // an id of the class itself.
                const auto shape = _shapes.find(_reader.Int32());
                Expect(shape != _shapes.end(), "it refers to a class that was not described");
                return ReadMembers(id, shape->second, depth);
            }
            case TEXT: {
                // Read in a statement of its own: as arguments of one call, id and text could be
                // read in either order.
                const int32_t id = _reader.Int32();
                Object object{nullptr, {}, _reader.Text(), true};
                return Keep(id, std::move(object));
            }
            case REFERENCE: {
                Entry entry;
                entry.is = Entry::OBJECT;
                // Only the id is noted, since the object may come later; Of looks it up once all
                // is read.
                entry.id = _reader.Int32();
                return entry;
            }
            case EMPTY: return Entry();
            case FEW_EMPTY:
            case MANY_EMPTY:
                // One record for several empty entries: a count of 3 returns the first here and
                // leaves 2 in _empty for ReadEntries.
                _empty = record == FEW_EMPTY ? _reader.Byte() : _reader.Int32();
                Expect(_empty > 0 && _empty <= MostEntries, "it has a bad number of empty entries");
                --_empty;
                return Entry();
            case ARRAY: {
                const int32_t id = _reader.Int32();
                // The byte 0 stands for a plain one-dimensional array, the 1 for its number of
                // dimensions.
                Expect(_reader.Byte() == 0 && _reader.Int32() == 1, "an array has several dimensions");
                const int32_t length = _reader.Int32();
                Kind kind{Holds(_reader.Byte()), Plain::INT32};
                ReadAddition(kind);
                return ReadEntries(id, length, kind, depth);
            }
            case PLAIN_ARRAY:
            case OBJECT_ARRAY:
            case TEXT_ARRAY: {
                const int32_t id = _reader.Int32(), length = _reader.Int32();
                // Object and text arrays keep the default kind, so each of their entries is read
                // as a record.
                Kind kind;
                if (record == PLAIN_ARRAY) kind = {Holds::PLAIN, Plain(_reader.Byte())};
                return ReadEntries(id, length, kind, depth);
            }
            default: throw ByteError("it has records of an unknown kind");
        }
    }

    ByteReader _reader;
    int32_t root;
    std::unordered_map<int32_t, Object> _objects;
    std::map<int32_t, std::shared_ptr<const Shape>> _shapes;
    int32_t _empty = 0;  // further empty entries of the array under way
};

// ---- between the graph and records ----

void Fill(const Graph& graph, const Entry& entry, Place place, int depth);

// Goes by the members of the target type. Members that the stream lacks keep their value, and
// those of the stream that the type lacks are ignored.
void FillRecord(const Graph& graph, const Object& object, Place place, int depth) {
    Graph::Expect(depth < MostNesting, "it is nested too deeply");
    place.type->ForEachMember([&](const Member& member) {
        const Entry* entry = Graph::Member(object, member.Name());
        if (entry && member.In(place)) Fill(graph, *entry, member.In(place), depth + 1);
    });
}

// The target's type decides what is looked for in the entry; where the two do not fit, the place
// mostly stays as it is.
void Fill(const Graph& graph, const Entry& entry, Place place, int depth) {
    // Does nothing unless the place has type T, so calls for several types can stand in a row and
    // at most one takes effect.
    const auto set = [&]<class T>(TypeTag<T>, auto value) {
        if (T* target = place.As<T>()) *target = T(value);
    };
    const Object* object = graph.Of(entry);
    if (place.type->GetKind() == Type::Kind::LIST || place.type->GetKind() == Type::Kind::ARRAY) {
        // An empty entry leaves the list as it is, rather than clearing it.
        if (!object) return;
        // A list object has a shape and wraps its array; a bare array has none and is used
        // directly.
        const auto entries = object->shape ? graph.List(*object) : std::span(object->entries);
        place.type->List().resize(place.address, entries.size());
        for (size_t i = 0; i < entries.size(); ++i)
            Fill(graph, entries[i], {place.type->Element(), place.type->List().at(place.address, i)}, depth + 1);
    } else if (place.type->GetKind() == Type::Kind::ENUMERATION) {
        // An enumeration may come as an object with one member, as Writer writes it, or as a bare
        // number. An empty entry gives 0.
        const Entry* value = object ? Graph::Member(*object, "value__") : &entry;
        SetEnumNumber(place, value ? value->whole : 0);
    } else if (place.type->GetKind() == Type::Kind::RECORD) {
        if (object) FillRecord(graph, *object, place, depth);
    } else if (object && object->isText) set(TypeTag<std::string>(), object->text);
    else if (entry.is == Entry::NUMBER) {
        set(TypeTag<int32_t>(), entry.whole), set(TypeTag<uint32_t>(), entry.whole);
        set(TypeTag<bool>(), entry.whole != 0), set(TypeTag<float>(), entry.real);
    }
}

// ---- writing ----

class Writer {
public:
    // The order of the queue is the order of the stream. The root list has id 1 and its array
    // comes right behind it, with the records inside; lists met in those records follow.
    std::vector<uint8_t> Write(const std::vector<Place>& list, const Type& type) {
        _out.Byte(HEADER);
        for (const int32_t number : {1, -1, 1, 0}) _out.Int32(number);
        _out.Byte(LIBRARY);
        _out.Int32(Library);
        _out.Text("Game");
        WriteList(1, list, type);
        while (!_later.empty()) {
            const auto work = std::move(_later.front());
            // Taken out before it is called: the work may put an array at the front, and a later
            // pop would remove that instead.
            _later.pop_front();
            work();
        }
        _out.Byte(END);
        return _out.Bytes();
    }

private:
    // Shares the numbering with the objects, which is why _lastId starts at 2 and the first new
    // object gets 3.
    static constexpr int32_t Library = 2;

    // Must agree with the plain branch of WriteValue: the kind announced here tells a reader how
    // many bytes each value takes.
    static Plain PlainOf(const Type& type) {
        return &type == &TypeOf<bool>()       ? Plain::BOOL
               : &type == &TypeOf<float>()    ? Plain::FLOAT
               : &type == &TypeOf<uint32_t>() ? Plain::UINT32
                                              : Plain::INT32;
    }
    // Fixed-size arrays are written as lists too. Records and enumerations both count as classes
    // of the game's library.
    static Holds HoldsOf(const Type& type) {
        switch (type.GetKind()) {
            case Type::Kind::PRIMITIVE: return Holds::PLAIN;
            case Type::Kind::TEXT: return Holds::TEXT;
            case Type::Kind::LIST:
            case Type::Kind::ARRAY: return Holds::SYSTEM_CLASS;
            default: return Holds::CLASS;
        }
    }
    static std::string ListName(const Type& element) {
        return "System.Collections.Generic.List`1[[" + element.Name() + "]]";
    }
    // Counterpart of ReadAddition: both must handle the same kinds with the same fields, or all
    // that follows is misread.
    void Addition(const Type& type) {
        switch (HoldsOf(type)) {
            case Holds::PLAIN: _out.Byte(uint8_t(PlainOf(type))); break;
            case Holds::SYSTEM_CLASS: _out.Text(ListName(*type.Element())); break;
            case Holds::CLASS:
                _out.Text(type.Name());
                _out.Int32(Library);
                break;
            default: break;
        }
    }

    // Writes the list object alone, with a reference in place of its array. The description is
    // repeated for each list; _described is not used here.
    void WriteList(int32_t id, const std::vector<Place>& list, const Type& type) {
        _out.Byte(SYSTEM_CLASS);
        _out.Int32(id);
        _out.Text(ListName(type));
        _out.Int32(3);
        for (const char* name : {"_items", "_size", "_version"}) _out.Text(name);
        const bool isPlain = HoldsOf(type) == Holds::PLAIN;
        for (const Holds holds : {isPlain ? Holds::PLAIN_ARRAY : Holds::CLASS, Holds::PLAIN, Holds::PLAIN})
            _out.Byte(uint8_t(holds));
        // Additions in the order of the members: first that of _items, then INT32 for _size and
        // for _version.
        if (isPlain) _out.Byte(uint8_t(PlainOf(type)));
        else {
            _out.Text(type.Name() + "[]");
            _out.Int32(Library);
        }
        for (int i = 0; i < 2; ++i) _out.Byte(uint8_t(Plain::INT32));
        const int32_t array = ++_lastId;
        _out.Byte(REFERENCE);
        _out.Int32(array);
        _out.Int32(int32_t(list.size()));
        _out.Int32(0);
        // At the front, so the array directly follows its list, before other waiting lists. The
        // places are copied because the caller's vector may be gone by then; the type is held by
        // reference and must outlive the queue.
        _later.push_front([this, array, list, &type] { WriteArray(array, list, type); });
    }

    // The two forms differ in order: a plain array names its kind after the length and then holds
    // bare values; the other gives its dimensions first and describes its entries.
    void WriteArray(int32_t id, const std::vector<Place>& list, const Type& type) {
        const bool isPlain = HoldsOf(type) == Holds::PLAIN;
        _out.Byte(isPlain ? PLAIN_ARRAY : ARRAY);
        _out.Int32(id);
        if (!isPlain) {
            _out.Byte(0);
            _out.Int32(1);
        }
        _out.Int32(int32_t(list.size()));
        if (isPlain) _out.Byte(uint8_t(PlainOf(type)));
        else {
            _out.Byte(uint8_t(HoldsOf(type)));
            Addition(type);
        }
        for (const Place& place : list) {
            if (place) WriteValue(place);
            else _out.Byte(EMPTY);
        }
    }

    // Needs a place with a type, as the type is taken from it; WriteArray tests for empty places
    // first.
    void WriteValue(Place place) {
        const Type& type = *place.type;
        switch (HoldsOf(type)) {
            case Holds::PLAIN:
                if (const auto* real = place.As<float>()) _out.Float(*real);
                else if (const auto* isTrue = place.As<bool>()) _out.Bool(*isTrue);
                else if (const auto* whole = place.As<uint32_t>()) _out.UInt32(*whole);
                else _out.Int32(place.As<int32_t>() ? *place.As<int32_t>() : 0);
                break;
            case Holds::TEXT:
                _out.Byte(TEXT);
                // Each text gets an id of its own, even when the same text was written before.
                _out.Int32(++_lastId);
                _out.Text(TextOf(place));
                break;
            case Holds::SYSTEM_CLASS: {
                // Gathers places, not copies of the values, so the records must stay unchanged
                // until Write has finished.
                std::vector<Place> entries;
                for (size_t i = 0; i < type.List().count(place.address); ++i)
                    entries.push_back({type.Element(), type.List().at(place.address, i)});
                const int32_t id = ++_lastId;
                _out.Byte(REFERENCE);
                _out.Int32(id);
                _later.push_back([this, id, entries, &type] { WriteList(id, entries, *type.Element()); });
                break;
            }
            default: WriteClass(place);
        }
    }

    void WriteClass(Place place) {
        const Type& type = *place.type;
        const bool isEnumeration = type.GetKind() == Type::Kind::ENUMERATION;
        const int32_t id = ++_lastId;
        std::vector<const Member*> members;
        type.ForEachMember([&](const Member& member) { members.push_back(&member); });
        // Keeps the id of the first object of the type. If the first has id 4 and the next 5, the
        // second is written as CLASS_AGAIN, 5, 4 without names and kinds. The entry exists before
        // the members are written, so an object of the same type inside can already use it.
        const auto [known, isFirst] = _described.try_emplace(&type, id);
        _out.Byte(isFirst ? CLASS : CLASS_AGAIN);
        _out.Int32(id);
        if (!isFirst) _out.Int32(known->second);
        else if (isEnumeration) {
            _out.Text(type.Name());
            _out.Int32(1);
            // The name under which Fill looks for the number.
            _out.Text("value__");
            _out.Byte(uint8_t(Holds::PLAIN));
            _out.Byte(uint8_t(Plain::INT32));
            _out.Int32(Library);
        } else {
            _out.Text(type.Name());
            _out.Int32(int32_t(members.size()));
            for (const Member* member : members) _out.Text(member->Name());
            for (const Member* member : members) _out.Byte(uint8_t(HoldsOf(member->Type())));
            for (const Member* member : members) Addition(member->Type());
            _out.Int32(Library);
        }
        if (isEnumeration) _out.Int32(int32_t(EnumNumber(place)));
        // In the order of the names and kinds above, since values carry no names themselves.
        for (const Member* member : members) WriteValue(member->In(place));
    }

    ByteWriter _out;
    int32_t _lastId = 2;
    std::map<const Type*, int32_t> _described;
    std::deque<std::function<void()>> _later;  // lists and arrays stand behind what refers to them
};

}  // namespace

// Calls next once for each entry of the root list, also for empty ones, whose returned place is
// not used. For the others it must return a place with a type. Parsing ends before the first call,
// but an error while filling can come after some records are done, and these keep what they got.
// Exceptions other than ByteError pass through.
bool Nrbf::ReadRecords(std::span<const uint8_t> bytes, const std::function<Place(bool isEmpty)>& next) {
    try {
        const Graph graph(bytes);
        const Object* root = graph.Root();
        Graph::Expect(root != nullptr, "its root is missing");
        for (const Entry& entry : graph.List(*root)) {
            const Object* object = graph.Of(entry);
            const Place place = next(!object);
            if (object) FillRecord(graph, *object, place, 0);
        }
        return true;
    } catch (const ByteError& e) {
        Log::Error(std::string("A stored list cannot be read: ") + e.what());
        return false;
    }
}

// The type describes the array's entries, so the places should be of that type; a record without a
// place is written as empty. Each call needs a new Writer, because ids and described classes
// belong to one stream.
std::vector<uint8_t> Nrbf::WriteRecords(const std::vector<Place>& places, const Type& type) {
    return Writer().Write(places, type);
}
