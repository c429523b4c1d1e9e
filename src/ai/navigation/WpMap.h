// The ways over one island, for one kind of those who walk there.
#pragma once

#include <unordered_map>

#include "ai/navigation/KdTree.h"
#include "ai/navigation/Wp.h"
#include "ai/navigation/WpActorData.h"
#include "runtime/core/Resources.h"

// Authored by a tool, and loaded some places a frame.
class WpMap : public Referable {
    DESCRIBED(WpMap)
public:
    WpMap() = default;
    WpMap(std::string name, const WpActor& actorType, SceneObject& root);  // tools

    const std::string& _pMapName() const { return _mapName; }
    const std::string& _pActorType() const { return _actorType; }
    float _pRadiusWpMax() const { return _radiusWpMax; }  // metres
    const Ref<SceneObject>& _pGoWpRoot() const { return _goWpRoot; }
    const Ref<TextResource>& _pWpListDataFile() const { return _wpListData; }
    void _pWpListDataFile(const Ref<TextResource>& value) { _wpListData = value; }

    // ---- loading ----

    void ResetForInit();
    bool Init(int iterations);  // at most so many places; true once all is done
    bool _pInitDone() const { return _initState == eInitState::DONE; }
    void LoadWpDataAtOnce();

    // ---- places; only once all is loaded ----

    const WpList& _pWpsIterate() const { return _wpIterate; }
    Wp* FindWpFromId(uint32_t id) const;                            // or none; also while it loads
    Wp* FindClosestWpToPosition(Vec3 position, bool levelOrBelow);  // or none

    SceneObject* FindObject(const std::string& name) const;  // of a place, while it loads; or none
    void OnDelete();                                         // tools: with its objects

    static std::optional<WpList> ReadList(const TextResource& data);  // none, after an error, for a broken one
    static std::string WriteList(const WpList& list);

private:
    enum class eInitState { WPS = 0, LINKS = 1, DONE = 2 };

    // Authored.
    Ref<SceneObject> _goWpRoot;  // has all places below it; switched off
    std::string _mapName, _actorType;
    float _radiusWpMax = 0;  // metres
    Ref<TextResource> _wpListData;

    size_t _countInit = 0;
    eInitState _initState = eInitState::WPS;
    WpList _wpIterate;
    std::unordered_map<uint32_t, Wp*> _wpLookUp;
    std::unordered_map<std::string, Ref<SceneObject>> _objects;  // by name, while it loads
    KdTree<Transform> _kdTree;
    std::unordered_map<int, Wp*> _wpIdsFromGoInstanceId;

    bool BindWps(size_t most);
    bool BindLinks(size_t most);
};
