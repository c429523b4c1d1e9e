// The ways over an island, for those who go there by themselves: a map for each kind of them.
#pragma once

#include "ai/navigation/WpMap.h"
#include "engine/core/InitialisationObject.h"

// Loads them while the arena begins. `build/release/chart` makes them.
class WpMaps : public InitialisationObject {
    DESCRIBED(WpMaps)
public:
    static constexpr int INIT_ITERATIONS_PER_FRAME = 1000;

    // One without any place, since its list is missing or broken, does not count.
    bool HasMapForActorType(const std::string& actorType);
    WpMap* GetMapForActorType(const std::string& actorType);  // or none
    // Of the island that has a place nearest to that position; or none.
    static WpMap* FindMapAt(Vec3 position, const std::string& actorType);
    std::vector<WpMap>& _pMaps() { return _wpMaps; }
    const std::string& _pShape() const { return _shape; }

    // Tools: in place of the one for that kind. It takes over the root, which is switched off.
    WpMap* AddWpMapFromToolForUseInGame(const std::string& name, const WpActor& actorType, SceneObject& root);
    // A map that was loaded into the tool is saved again with its own root: that one stays.
    void RemoveMapForType(const std::string& actorType, const SceneObject* keptRoot = nullptr);

    void EachFrame() override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void startInitialising() override;
    InitialisationState updateInitialisation() override;

private:
    // Authored.
    std::vector<WpMap> _wpMaps;
    std::string _shape;  // of the island that they were made for

    bool _selfInit = false;  // nobody runs start-up jobs any more
};
