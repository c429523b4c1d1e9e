// Walks the marked members of an object, the elements of its lists and the marked members of what it holds, and tells a
// handler of each. It reads and writes nothing itself.
#pragma once

#include <functional>
#include <string>

#include "engine/data/DataPath.h"
#include "engine/data/Expose.h"

namespace ExposeUI {

constexpr int DEFAULT_MAX_DEPTH = 16;
constexpr int INFINITE_DEPTH = -1;

// One place on the walk. Its value is always read and written through the root object.
class ObjectData {
public:
    explicit ObjectData(Place rootObject) : _rootObject(rootObject), _type(rootObject.type) {}
    ObjectData GetFieldOrProperty(const Member& member, Expose::MarkerOf markerOf) const;
    ObjectData GetArrayOrListElement(int index) const;

    const DataPath& _pDataPath() const { return _dataPath; }        // by member names
    const DataPath& _pDisplayPath() const { return _displayPath; }  // by display names
    const DataPath& _pDataName() const { return _dataName; }        // the last step only
    const DataPath& _pDisplayName() const { return _displayName; }  // likewise, though it may be several elements
    const Type& _pType() const { return *_type; }                   // as declared
    const ExposeAttribute* _pMarker() const { return _marker; }     // none for elements of lists

    // A copy. Lists and records are changed in place: see DataPathExtensions::Visit.
    Value _pValue() const { return DataPathExtensions::GetValue(_dataPath, _rootObject); }
    bool Visit(const std::function<bool(Place)>& visit) const {
        return DataPathExtensions::Visit(_dataPath, _rootObject, visit);
    }
    bool _pValue(const Value& value) const { return DataPathExtensions::SetValue(_dataPath, _rootObject, value); }

    friend std::string ToText(const ObjectData& data);

private:
    ObjectData Below(DataPath dataName, DataPath displayName, const Type& type) const;

    Place _rootObject;
    DataPath _dataPath, _displayPath, _dataName, _displayName;
    const Type* _type;
    const ExposeAttribute* _marker = nullptr;
};

class IBuilderEventHandler {
public:
    virtual ~IBuilderEventHandler() = default;
    virtual void OnValueField(const std::string& rootObjectName, const ObjectData& fieldData) = 0;
    // The end comes after each beginning that left the flag true.
    virtual void OnArrayField(const std::string& rootObjectName, const ObjectData& fieldData,
                              bool& wantBuildElements) = 0;
    virtual void OnArrayElementsEnd(const std::string& rootObjectName, const ObjectData& fieldData) = 0;
    virtual void OnObjectField(const std::string& rootObjectName, const ObjectData& fieldData,
                               bool& wantBuildFields) = 0;
    virtual void OnObjectFieldsEnd(const std::string& rootObjectName, const ObjectData& fieldData) = 0;
};

// A handler made of functions; those not given do nothing.
class BuilderEvents : public IBuilderEventHandler {
public:
    using DBuilderFieldEvent = std::function<void(const std::string&, const ObjectData&)>;
    using DBuilderFieldEvent2 = std::function<void(const std::string&, const ObjectData&, bool&)>;

    DBuilderFieldEvent _pOnValueField, _pOnArrayElementsEnd, _pOnObjectFieldsEnd;
    DBuilderFieldEvent2 _pOnArrayField, _pOnObjectField;

    void OnValueField(const std::string& name, const ObjectData& data) override;
    void OnArrayField(const std::string& name, const ObjectData& data, bool& wantBuildElements) override;
    void OnArrayElementsEnd(const std::string& name, const ObjectData& data) override;
    void OnObjectField(const std::string& name, const ObjectData& data, bool& wantBuildFields) override;
    void OnObjectFieldsEnd(const std::string& name, const ObjectData& data) override;
};

// One walk, for one kind of marker.
struct Walk {
    const std::string& rootObjectName;
    IBuilderEventHandler& eventHandler;
    Expose::MarkerOf markerOf;

    void BuildExposedObjectMembersUI(const ObjectData& objectData, int maxDepth) const;
    void BuildObjectFieldUI(const ObjectData& fieldData, int maxDepth) const;
    void BuildArrayElementsUI(const ObjectData& arrayData, int maxDepth) const;
};

template <class T>
void BuildObjectUI(const std::string& rootObjectName, Place rootObject, IBuilderEventHandler& eventHandler,
                   int maxDepth = DEFAULT_MAX_DEPTH) {
    if (rootObject)
        Walk{rootObjectName, eventHandler, &Expose::FindMarker<T>}.BuildExposedObjectMembersUI(ObjectData(rootObject),
                                                                                               maxDepth);
}
// Every element; nothing is told of the array itself.
template <class T>
void BuildArrayUI(const std::string& rootArrayName, Place rootArray, IBuilderEventHandler& eventHandler,
                  int maxDepth = DEFAULT_MAX_DEPTH) {
    if (rootArray)
        Walk{rootArrayName, eventHandler, &Expose::FindMarker<T>}.BuildArrayElementsUI(ObjectData(rootArray), maxDepth);
}

}  // namespace ExposeUI
