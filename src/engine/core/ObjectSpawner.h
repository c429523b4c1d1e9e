// Places objects at chosen positions and keeps a record of them.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/InstancePool.h"

namespace TovakEngine {

class ObjectSpawner : public Component {
    DESCRIBED(ObjectSpawner)
public:
    // Told of spawns and despawns.
    class IOwner {
    public:
        virtual ~IOwner() = default;
        virtual void OnSpawned(SceneObject& obj) = 0;
        virtual void OnDespawn(SceneObject& obj) = 0;
    };
    // A component of spawned objects.
    class ISpawnObject {
    public:
        virtual ~ISpawnObject() = default;
        virtual SceneObject* _pSceneObject() = 0;
        virtual ObjectSpawner* _pSpawner() const = 0;
        virtual void _pSpawner(ObjectSpawner* spawner) = 0;
        virtual void OnSpawned() = 0;
        virtual void OnDespawn() = 0;
    };
    class ISpawnPoints {
    public:
        virtual ~ISpawnPoints() = default;
        // The position arrives holding the spawner's own. False: none could be chosen.
        virtual bool ChooseSpawnPoint(Vec3& position) = 0;
    };
    // Always the same place.
    class SimpleSpawnPoint : public ISpawnPoints {
    public:
        explicit SimpleSpawnPoint(Vec3 pos = {}) : _pos(pos) {}
        bool ChooseSpawnPoint(Vec3& position) override {
            position = _pos;
            return true;
        }

    private:
        Vec3 _pos;
    };
    using OnSpawnedCallback = std::function<void(SceneObject&)>;

    bool _pIsValid() const { return bool(_objectInstantiatorInt); }
    SceneObject* SpawnObject(Vec3 spawnPos);
    void SpawnObjects(int count, Vec3 spawnPos, const OnSpawnedCallback& onSpawned = nullptr);
    void SpawnObjects(int count, ISpawnPoints* spawnPoints = nullptr, const OnSpawnedCallback& onSpawned = nullptr);
    void DespawnObject(SceneObject* obj);
    void DespawnAll();

    void OnCreation() override;
    void EachFrame() override;  // forgets objects that others have destroyed

private:
    struct ObjectData {
        Ref<SceneObject> _sceneObject;
        Ref<ISpawnObject> _spawnObject;
    };
    bool CheckValid() const;
    SceneObject* Spawn(Vec3 position, const OnSpawnedCallback& onSpawned);
    void NotifyDespawn(const ObjectData& data);

    // Authored. Only the instantiator is required.
    Ref<SceneObject> _owner, _objectInstantiator, _objectContainer, _defaultSpawnPoints;
    bool _isFailedSpawnError = false;

    Ref<IOwner> _ownerInt;
    Ref<IObjectInstantiator> _objectInstantiatorInt;
    Ref<ISpawnPoints> _defaultSpawnPointsInt;
    bool _isCheckRespawn = false;      // an object still on record may be handed out again
    std::vector<ObjectData> _objects;  // in spawn order
};

namespace SpawnObjectUtils {
void Despawn(ObjectSpawner::ISpawnObject& spawnObj);
}

}  // namespace TovakEngine
