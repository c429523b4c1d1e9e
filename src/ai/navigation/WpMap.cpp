/*
 * Loads the places of one island and answers which is nearest. ResetForInit copies the stored list
 * and collects the scene objects by name; Init then binds places to their objects, and in a second
 * pass links to their places. The order matters, since a link's direction needs the positions at
 * both ends. Both passes share one counter, which goes back to 0 between them.
 */
#include "ai/navigation/WpMap.h"

#include "runtime/core/Log.h"
#include "runtime/data/Nrbf.h"

DESCRIBE(WpMap, void, _goWpRoot, _mapName, _actorType, _radiusWpMax, _wpListData)

WpMap::WpMap(std::string name, const WpActor& actorType, SceneObject& root)
    : _goWpRoot(root), _mapName(std::move(name)), _actorType(actorType._name), _radiusWpMax(actorType._radiusWpMax) {}

// ---- the stored list ----

std::optional<WpList> WpMap::ReadList(const TextResource& data) {
    const std::string& bytes = data.Bytes();
    const auto stored = Nrbf::ReadList<Wp>({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    if (!stored) return std::nullopt;
    WpList list;
    // Empty entries are dropped, so a place's index is its position in this list, not in the
    // stored one.
    for (const std::optional<Wp>& wp : *stored)
        if (wp) list.push_back(std::make_shared<Wp>(*wp));
    return list;
}

std::string WpMap::WriteList(const WpList& list) {
    std::vector<std::optional<Wp>> stored;
    for (const auto& wp : list) stored.push_back(*wp);
    const std::vector<uint8_t> bytes = Nrbf::WriteList(stored);
    return {bytes.begin(), bytes.end()};
}

// ---- loading ----

// What is packaged doesn't change: it is read once, and each scene gets copies.
static const WpList& Packaged(const Ref<TextResource>& data) {
    static std::unordered_map<Ref<TextResource>, WpList> lists;
    // A broken list is remembered as an empty one and not read again. References into this map
    // stay valid when others are added.
    const auto [list, isNew] = lists.try_emplace(data);
    if (isNew) list->second = WpMap::ReadList(*data).value_or(WpList());
    return list->second;
}

void WpMap::ResetForInit() {
    _countInit = 0;
    _initState = eInitState::WPS;
    _wpLookUp.clear();
    _kdTree.Clear();
    _wpIdsFromGoInstanceId.clear();
    _objects.clear();
    _wpIterate.clear();
    // Copies, because binding writes scene objects and sorted links into the places.
    if (_wpListData)
        for (const auto& wp : Packaged(_wpListData)) _wpIterate.push_back(std::make_shared<Wp>(*wp));
    for (size_t i = 0; i < _wpIterate.size(); ++i) {
        _wpIterate[i]->_index = i;
        _wpLookUp[_wpIterate[i]->_uId] = _wpIterate[i].get();
    }
    if (!_goWpRoot) return;
    // Direct children only; of several with the same name the first is kept.
    for (Transform* child : _goWpRoot->transform().Children()) _objects.emplace(child->Object().Name, child->Object());
}

SceneObject* WpMap::FindObject(const std::string& name) const {
    const auto found = _objects.find(name);
    return found == _objects.end() ? nullptr : found->second.Get();
}

bool WpMap::BindWps(size_t most) {
    // Goes on where the last call stopped: 2500 places at 1000 a call end at 1000, 2000 and 2500.
    for (const size_t end = std::min(_countInit + most, _wpIterate.size()); _countInit < end; ++_countInit) {
        Wp& wp = *_wpIterate[_countInit];
        wp.InitWp(*this);
        // A place without an object can still be found by id, but never as the nearest.
        if (!wp._go) continue;
        _kdTree.Add(wp._go->transform());
        _wpIdsFromGoInstanceId[wp._go->Id()] = &wp;
    }
    return _countInit == _wpIterate.size();
}

bool WpMap::BindLinks(size_t most) {
    for (const size_t end = std::min(_countInit + most, _wpIterate.size()); _countInit < end; ++_countInit)
        _wpIterate[_countInit]->InitLinks(*this);
    return _countInit == _wpIterate.size();
}

bool WpMap::Init(int iterations) {
    if (_pInitDone()) return true;
    const bool isPassDone = _initState == eInitState::WPS ? BindWps(size_t(iterations)) : BindLinks(size_t(iterations));
    if (!isPassDone) return false;
    // A call finishes at most one pass, so those 2500 places take three calls for each pass, and
    // the sixth returns true. With places to load, iterations must be above 0.
    _countInit = 0;
    _initState = eInitState(int(_initState) + 1);
    // The names serve just to bind places, so they can go now.
    if (_pInitDone()) _objects.clear();
    return _pInitDone();
}

void WpMap::LoadWpDataAtOnce() {
    if (!_wpListData) return;
    ResetForInit();
    BindWps(_wpIterate.size());
    for (const auto& wp : _wpIterate)
        if (!wp->_go) Log::Warning("WpMap - wp missing Go: " + std::to_string(wp->_uId));
    _countInit = 0;
    BindLinks(_wpIterate.size());
    _countInit = 0;
}

// ---- places ----

Wp* WpMap::FindWpFromId(uint32_t id) const {
    const auto found = _wpLookUp.find(id);
    return found == _wpLookUp.end() ? nullptr : found->second;
}

Wp* WpMap::FindClosestWpToPosition(Vec3 position, bool levelOrBelow) {
    if (!_pInitDone()) return nullptr;
    const Transform* const nearest =
        levelOrBelow ? _kdTree.FindClosestLevelOrBelow(position) : _kdTree.FindClosest(position);
    // The tree holds transforms, so the way back to the place is the object's id. BindWps fills
    // both together, which is why the entry must exist.
    return nearest ? _wpIdsFromGoInstanceId.at(nearest->Object().Id()) : nullptr;
}

void WpMap::OnDelete() {
    // The root goes first, as the assignment drops the reference to it.
    if (_goWpRoot) Destroy(_goWpRoot);
    *this = {};
}
