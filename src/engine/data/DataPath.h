// A place inside an object graph or a document, written like a.b[3].c.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/Type.h"
#include "runtime/core/Value.h"

class DataPath {
public:
    struct Element {
        std::string text;
        std::optional<int> index;  // of an element in an array

        bool operator==(const Element&) const = default;
    };

    DataPath() = default;
    explicit DataPath(std::string_view text) { ParsePathStr(text); }
    explicit DataPath(int index) { Add(index); }

    const std::vector<Element>& _pElements() const { return _elements; }
    std::string _pFullPath() const;
    bool _pIsEmpty() const { return _elements.empty(); }

    void Reset() { _elements.clear(); }
    void ParsePathStr(std::string_view text);  // blanks are ignored
    void Add(int index);
    void Add(const std::string& text);  // one element; a number is an index
    void Add(const char* text) { Add(std::string(text)); }
    void Add(const std::string& text, std::optional<int> index) { _elements.push_back({text, index}); }
    void Add(const DataPath& otherPath);
    void RemoveLast();
    // `length` elements or, below 0, all the rest.
    DataPath Subpath(int startIndex, int length = -1) const;

    static DataPath Combine(const DataPath& path, const DataPath& otherPath);
    static DataPath GetParent(const DataPath& path);

    bool operator==(const DataPath&) const = default;

private:
    std::vector<Element> _elements;
};
inline std::string ToText(const DataPath& path) { return path._pFullPath(); }

// Reads and writes along a path on live objects. What is not there gives none or is not written, without a message.
namespace DataPathExtensions {

inline const std::string& GetLastElement(const DataPath& path) { return path._pElements().back().text; }
inline std::optional<int> GetLastIndex(const DataPath& path) { return path._pElements().back().index; }
const Type* GetType(const DataPath& path, const Type& rootType);
// Hands out what lies there, no copy. The function answers whether it has changed it: a property gets its value back
// then. False when nothing is there, or when it was not changed.
bool Visit(const DataPath& path, Place rootObject, const std::function<bool(Place)>& visit);
// A copy; none of what cannot be copied.
Value GetValue(const DataPath& path, Place rootObject);
// Reaches into records and lists held inside objects.
bool SetValue(const DataPath& path, Place rootObject, const Value& newValue);

}  // namespace DataPathExtensions
