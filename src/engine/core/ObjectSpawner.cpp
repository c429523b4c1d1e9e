/*
 * Gets objects from an instantiator, places and activates them, and keeps each on record until it
 * is despawned or found destroyed. OnCreation looks up the interfaces on the authored objects;
 * without an instantiator nothing is spawned or despawned. Spawning ends in Spawn, despawning in
 * NotifyDespawn and then handing the object back. Callbacks may call into the spawner again, so
 * records are copied or removed before anyone is told.
 */
#include "engine/core/ObjectSpawner.h"

#include "runtime/core/Log.h"

namespace TovakEngine {

DESCRIBE(ObjectSpawner, Component, _owner, _objectInstantiator, _objectContainer, _defaultSpawnPoints,
         _isFailedSpawnError)

namespace {

constexpr const char* LOG_TAG = "[ObjectSpawner] ";

// An unset object quietly gives an empty reference; only one that lacks the component is reported.
template <class T>
Ref<T> FindOn(const Ref<SceneObject>& object, const char* problem) {
    T* const found = object ? object->Get<T>() : nullptr;
    if (object && !found) Log::Error(std::string(LOG_TAG) + problem);
    return found;
}

}  // namespace

void ObjectSpawner::OnCreation() {
    _ownerInt = FindOn<IOwner>(_owner, "Bad owner");
    _objectInstantiatorInt = FindOn<IObjectInstantiator>(_objectInstantiator, "Bad object instantiator");
    if (!_objectInstantiator) Log::Error(std::string(LOG_TAG) + "No object instantiator");
    _defaultSpawnPointsInt = FindOn<ISpawnPoints>(_defaultSpawnPoints, "Bad spawn points");
    // Asked once, so a later change of the instantiator's policy goes unnoticed here.
    _isCheckRespawn = _objectInstantiatorInt && _objectInstantiatorInt->_pCanReuseInstances();
}

void ObjectSpawner::EachFrame() {
    // A reference turns empty when its object is destroyed; such objects leave the record without
    // any despawn call.
    std::erase_if(_objects, [](const ObjectData& data) { return !data._sceneObject; });
}

bool ObjectSpawner::CheckValid() const {
    if (!_pIsValid() && _isFailedSpawnError) Log::Warning(std::string(LOG_TAG) + "Cannot spawn objects");
    return _pIsValid();
}

SceneObject* ObjectSpawner::SpawnObject(Vec3 spawnPos) { return CheckValid() ? Spawn(spawnPos, nullptr) : nullptr; }

void ObjectSpawner::SpawnObjects(int count, Vec3 spawnPos, const OnSpawnedCallback& onSpawned) {
    if (!CheckValid()) return;
    for (int i = 0; i < count; ++i) Spawn(spawnPos, onSpawned);
}

void ObjectSpawner::SpawnObjects(int count, ISpawnPoints* spawnPoints, const OnSpawnedCallback& onSpawned) {
    if (!CheckValid()) return;
    ISpawnPoints* const chooser = spawnPoints ? spawnPoints : _defaultSpawnPointsInt.Get();
    for (int i = 0; i < count; ++i) {
        Vec3 position = transform().Position();
        if (chooser && !chooser->ChooseSpawnPoint(position)) {
            if (_isFailedSpawnError) Log::Warning(std::string(LOG_TAG) + "Failed to choose spawn point");
            // The first failed choice ends the batch; objects spawned before it stay.
            return;
        }
        Spawn(position, onSpawned);
    }
}

SceneObject* ObjectSpawner::Spawn(Vec3 position, const OnSpawnedCallback& onSpawned) {
    const Ref<SceneObject> object = _objectInstantiatorInt->CreateInstance();
    if (!object) {
        if (_isFailedSpawnError) Log::Warning(std::string(LOG_TAG) + "Failed to instantiate object");
        return nullptr;
    }
    const auto present = std::find_if(_objects.begin(), _objects.end(),
                                      [&](const ObjectData& data) { return data._sceneObject == object; });
    const ObjectData data{object, object->Get<ISpawnObject>()};
    // Say two objects are on record and the instantiator hands out the first again: its earlier
    // use is ended with the despawn calls, and its record is kept, so there are still two. The
    // copy stays valid if a callback changes the list.
    if (_isCheckRespawn && present != _objects.end()) NotifyDespawn(ObjectData(*present));
    else _objects.push_back(data);
    if (_objectContainer) object->transform().SetParent(&_objectContainer->transform());
    object->transform().SetPosition(position);
    object->SetActive(true);
    if (_ownerInt) _ownerInt->OnSpawned(*object);
    if (data._spawnObject) {
        // Set before the call, so that OnSpawned can already reach its spawner.
        data._spawnObject->_pSpawner(this);
        data._spawnObject->OnSpawned();
    }
    if (onSpawned) onSpawned(*object);
    return object.Get();
}

void ObjectSpawner::NotifyDespawn(const ObjectData& data) {
    if (!data._sceneObject) return;
    if (data._spawnObject) {
        data._spawnObject->OnDespawn();
        data._spawnObject->_pSpawner(nullptr);
    }
    if (_ownerInt) _ownerInt->OnDespawn(*data._sceneObject);
}

void ObjectSpawner::DespawnObject(SceneObject* obj) {
    if (!_pIsValid()) return;
    const auto found = std::find_if(_objects.begin(), _objects.end(),
                                    [&](const ObjectData& data) { return obj && data._sceneObject == obj; });
    if (found == _objects.end()) return Log::Warning(std::string(LOG_TAG) + "Cannot despawn object");
    const ObjectData data = *found;
    // Removed first: a handler that despawns the same object again finds no record, so it is not
    // handed back twice.
    _objects.erase(found);
    NotifyDespawn(data);
    if (data._sceneObject) _objectInstantiatorInt->DestroyInstance(data._sceneObject.Get());
}

void ObjectSpawner::DespawnAll() {
    if (!_pIsValid()) return;
    // The list is emptied first, so objects that handlers spawn during the loop go on a new record
    // and stay.
    for (const ObjectData& data : std::exchange(_objects, {})) {
        NotifyDespawn(data);
        if (data._sceneObject) _objectInstantiatorInt->DestroyInstance(data._sceneObject.Get());
    }
}

void SpawnObjectUtils::Despawn(ObjectSpawner::ISpawnObject& spawnObj) {
    // NotifyDespawn has cleared the spawner of a despawned object, so a repeated call does
    // nothing.
    if (ObjectSpawner* const spawner = spawnObj._pSpawner()) spawner->DespawnObject(spawnObj._pSceneObject());
}

}  // namespace TovakEngine
