/*
 * Holds the maps of one island and steps their loading until all are done. Normally start-up jobs
 * drive it through startInitialising and updateInitialisation; when none run, it starts itself and
 * EachFrame does the stepping. Tools add and remove maps, which moves the others in the list, so
 * pointers to maps don't outlast such a change.
 */
#include "ai/navigation/WpMaps.h"

#include <algorithm>

#include "engine/core/InitialisationFacade.h"
#include "runtime/core/Application.h"

DESCRIBE(WpMaps, InitialisationObject, _wpMaps, _shape)

WpMap* WpMaps::GetMapForActorType(const std::string& actorType) {
    const auto found = std::ranges::find(_wpMaps, actorType, &WpMap::_pActorType);
    return found == _wpMaps.end() ? nullptr : &*found;
}
bool WpMaps::HasMapForActorType(const std::string& actorType) {
    const WpMap* const map = GetMapForActorType(actorType);
    return map && !map->_pWpsIterate().empty();
}

WpMap* WpMaps::FindMapAt(Vec3 position, const std::string& actorType) {
    WpMap* best = nullptr;
    float nearest = std::numeric_limits<float>::max();
    for (WpMaps* maps : SceneObject::FindAll<WpMaps>()) {
        WpMap* const map = maps->GetMapForActorType(actorType);
        const Wp* const wp = map ? map->FindClosestWpToPosition(position, false) : nullptr;
        // No map, no place or a map still loading takes the best distance so far, and the next
        // line skips it. On a tie the first island stays.
        const float distance = wp ? Distance(wp->_pPosition(), position) : nearest;
        if (distance >= nearest) continue;
        nearest = distance;
        best = map;
    }
    return best;
}

// ---- loading ----

void WpMaps::OnCreated() {
    InitialisationObject::OnCreated();
    if (!Application::IsPlaying() || InitialisationFacade::_pExists()) return;
    _selfInit = true;
    startInitialising();
}

void WpMaps::OnDestroyed() {
    _wpMaps.clear();
    InitialisationObject::OnDestroyed();
}

void WpMaps::startInitialising() {
    _currentState = InitialisationState::INITIALISING;
    for (WpMap& map : _wpMaps) map.ResetForInit();
}

InitialisationState WpMaps::updateInitialisation() {
    // Stops at the first map that isn't done, so maps load in turn; finished ones return true at
    // once. No maps at all count as finished.
    const bool isDone = std::ranges::all_of(_wpMaps, [](WpMap& map) { return map.Init(INIT_ITERATIONS_PER_FRAME); });
    return _currentState = isDone ? InitialisationState::FINISHED : InitialisationState::INITIALISING;
}

void WpMaps::EachFrame() {
    // Only when it started itself, or loading would be stepped twice a frame.
    if (_selfInit && _currentState == InitialisationState::INITIALISING) updateInitialisation();
}

// ---- tools ----

WpMap* WpMaps::AddWpMapFromToolForUseInGame(const std::string& name, const WpActor& actorType, SceneObject& root) {
    if (Application::IsPlaying()) return nullptr;
    RemoveMapForType(actorType._name, &root);
    root.SetActive(false);
    return &_wpMaps.emplace_back(name, actorType, root);
}

void WpMaps::RemoveMapForType(const std::string& actorType, const SceneObject* keptRoot) {
    WpMap* const map = GetMapForActorType(actorType);
    if (!map) return;
    // When the new map uses the same root, deleting it would take the new map's places along.
    if (!keptRoot || !(map->_pGoWpRoot() == keptRoot)) map->OnDelete();
    // Erasing moves later maps down, so the old map must be done with by now.
    _wpMaps.erase(_wpMaps.begin() + (map - _wpMaps.data()));
}
