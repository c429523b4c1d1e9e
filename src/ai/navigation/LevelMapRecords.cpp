/*
 * Removes single links from a place and turns the stored ids of its links into JSON text and back.
 */
#include "ai/navigation/LevelMapRecords.h"

#include <algorithm>

#include "engine/data/ExtensionsJson.h"

DESCRIBE(StoredData, void, _uId, _pos, _linksList)

void PosData::RemoveLinksToWpId(int id) {
    for (auto& links : _links) {
        const auto found =
            std::find_if(links.rbegin(), links.rend(), [&](const LinkData& l) { return l._linkedWpId == id; });
        if (found == links.rend()) continue;
        // base() points one past the element of a reverse iterator, hence the step before it: with
        // the match in the middle of three, index 1 goes.
        links.erase(std::next(found).base());
        return;
    }
}

void StoredData::TranslateToSaveData() {
    JsonWriter writer(true);
    writer.ObjectStart();
    // Directions without links are left out, and reading takes a missing name as none.
    for (const eLink direction : Enum<eLink>::Values())
        if (const auto& ids = _links[size_t(direction)]; !ids.empty())
            Extensions::WriteList(writer, ToText(direction), ids);
    writer.ObjectEnd();
    _linksList = writer.Text();
}

void StoredData::TranslateToGameData() {
    const Extensions::Json root = Extensions::LoadJson(_linksList);
    if (!root) return;
    // Cleared so that a second call does not double the ids.
    _links = {};
    for (const eLink direction : Enum<eLink>::Values()) {
        const Extensions::Json ids = Extensions::TryGet(root, ToText(direction), JsonNode::Kind::Array);
        if (!ids) continue;
        for (const Extensions::Json& id : ids->Elements()) _links[size_t(direction)].push_back(id->Int());
    }
}
