/*
 * Walk turns declared types into events, depth first: a value type gives one event, while a list
 * or object gives a beginning, its content and an end. Each event carries an ObjectData, which
 * holds the root and a path instead of the value, so reading or writing one resolves the path anew
 * from the root. BuilderEvents passes the events on to the functions set in it.
 */
#include "engine/data/ExposeUI.h"

#include "engine/data/ExtensionsReflection.h"

namespace ExposeUI {

ObjectData ObjectData::Below(DataPath dataName, DataPath displayName, const Type& type) const {
    ObjectData data(_rootObject);
    // The paths are joined first, because the moves below take the names away.
    data._dataPath = DataPath::Combine(_dataPath, dataName);
    data._displayPath = DataPath::Combine(_displayPath, displayName);
    data._dataName = std::move(dataName);
    data._displayName = std::move(displayName);
    data._type = &type;
    return data;
}

ObjectData ObjectData::GetFieldOrProperty(const Member& member, Expose::MarkerOf markerOf) const {
    ObjectData data =
        Below(DataPath(member.Name()), DataPath(ExposeUtils::GetDisplayName(member, markerOf)), member.Type());
    data._marker = markerOf(member);
    return data;
}
ObjectData ObjectData::GetArrayOrListElement(int index) const {
    return Below(DataPath(index), DataPath(index), *Extensions::GetArrayOrListElementType(*_type));
}

std::string ToText(const ObjectData& data) {
    return data._pDataPath()._pFullPath() + "=" + data._pValue().Text() + "(" + data._pType().Name() + ")";
}

void BuilderEvents::OnValueField(const std::string& name, const ObjectData& data) {
    if (_pOnValueField) _pOnValueField(name, data);
}
void BuilderEvents::OnArrayField(const std::string& name, const ObjectData& data, bool& wantBuildElements) {
    if (_pOnArrayField) _pOnArrayField(name, data, wantBuildElements);
}
void BuilderEvents::OnArrayElementsEnd(const std::string& name, const ObjectData& data) {
    if (_pOnArrayElementsEnd) _pOnArrayElementsEnd(name, data);
}
void BuilderEvents::OnObjectField(const std::string& name, const ObjectData& data, bool& wantBuildFields) {
    if (_pOnObjectField) _pOnObjectField(name, data, wantBuildFields);
}
void BuilderEvents::OnObjectFieldsEnd(const std::string& name, const ObjectData& data) {
    if (_pOnObjectFieldsEnd) _pOnObjectFieldsEnd(name, data);
}

void Walk::BuildExposedObjectMembersUI(const ObjectData& objectData, int maxDepth) const {
    std::vector<const Member*> members;
    // The visit just collects members; the handler is called after it has ended, so what it writes
    // does not fall into a visit still in progress. Where Follow finds no object the list stays
    // empty, and a nested object still gets its end event.
    objectData.Visit([&](Place place) {
        const Place object = Extensions::Follow(place);
        if (object) members = Expose::GetExposedMemberInfos(*object.type, markerOf);
        return false;
    });
    for (const Member* member : members) BuildObjectFieldUI(objectData.GetFieldOrProperty(*member, markerOf), maxDepth);
}

void Walk::BuildArrayElementsUI(const ObjectData& arrayData, int maxDepth) const {
    int size = 0;
    arrayData.Visit([&](Place array) {
        // Counted once before the loop, so elements that a handler appends meanwhile are not
        // visited.
        size = int(Extensions::GetArrayOrListSize(array));
        return false;
    });
    for (int i = 0; i < size; ++i) BuildObjectFieldUI(arrayData.GetArrayOrListElement(i), maxDepth);
}

void Walk::BuildObjectFieldUI(const ObjectData& fieldData, int maxDepth) const {
    // The depth counts down to zero, so INFINITE_DEPTH, -1, moves away from it and does not stop
    // the walk. With 1, a list held by the root is still told of, beginning and end, but its
    // elements arrive here with 0 and are left out.
    if (maxDepth == 0) return;
    if (ExposeUtils::IsValueType(fieldData._pType())) {
        eventHandler.OnValueField(rootObjectName, fieldData);
        return;
    }
    bool wantsMore = true;
    if (Extensions::IsArrayOrList(fieldData._pType())) {
        eventHandler.OnArrayField(rootObjectName, fieldData, wantsMore);
        if (!wantsMore) return;
        BuildArrayElementsUI(fieldData, maxDepth - 1);
        eventHandler.OnArrayElementsEnd(rootObjectName, fieldData);
        return;
    }
    eventHandler.OnObjectField(rootObjectName, fieldData, wantsMore);
    if (!wantsMore) return;
    BuildExposedObjectMembersUI(fieldData, maxDepth - 1);
    eventHandler.OnObjectFieldsEnd(rootObjectName, fieldData);
}

}  // namespace ExposeUI
