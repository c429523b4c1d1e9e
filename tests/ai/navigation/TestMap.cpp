/*
 * Builds a map of waypoints from plain lists of places and ways, writes it to text and loads it
 * again, so that tests work on a loaded map. Places are set up first, with their index as id,
 * since the ways name them by index; links are added next, and then the text is written. Random
 * draws places and ways and hands them to the same constructor.
 */
#include "TestMap.h"

#include "runtime/core/Random.h"

TestMap::TestMap(const std::vector<Vec3>& places, const std::vector<Way>& ways, const std::string& actorType)
    : _actorType(actorType) {
    SceneObject& island = SceneObject::Create("Island");
    maps = island.Add<WpMaps>();
    SceneObject& root = SceneObject::Create("WpRoot_" + actorType, &island);
    root.SetActive(false);
    WpActor actor;
    actor._name = actorType;
    WpList list;
    for (const Vec3 place : places) {
        Wp& wp = *list.emplace_back(std::make_shared<Wp>());
        wp._uId = uint32_t(list.size() - 1);
        wp.SetupForTool(place, Vec3::Up(), actor, root);
    }
    const auto link = [&](uint32_t from, uint32_t to, eLinkType type) {
        Wp &source = *list[from], &target = *list[to];
        const Vec3 way = target._pPosition() - source._pPosition();
        source.AddLinkToWpFromMapTool(source.GetSectorFlagFromWorldSpaceDirection(way), type, target);
    };
    for (const Way& way : ways) {
        link(way.from, way.to, way.type);
        if (way.isBothWays) link(way.to, way.from, way.type);
    }
    WpMap& map = maps->_pMaps().emplace_back("Test", actor, root);
    map._pWpListDataFile(Resources::Make<TextResource>(WpMap::WriteList(list)));
    map.ResetForInit();
    while (!map.Init(WpMaps::INIT_ITERATIONS_PER_FRAME)) {
    }
}

TestMap TestMap::Random(int count, float size) {
    std::vector<Vec3> places;
    for (int i = 0; i < count; ++i)
        places.push_back({::Random::Float(0, size), ::Random::Float(0, 2), ::Random::Float(0, size)});
    std::vector<Way> ways;
    // 1.6 times the mean gap between places: 100 of them over 30 metres lie about 3 apart, which
    // gives a reach of 4.8.
    const float reach = 1.6f * size / std::sqrt(float(count));
    for (uint32_t a = 0; a < places.size(); ++a)
        for (uint32_t b = 0; b < places.size(); ++b) {
            // Int leaves out its upper end, so about one pair in four gets no link. Each direction
            // is drawn for itself, which also gives ways without a way back.
            if (a == b || Distance(places[a], places[b]) > reach || ::Random::Int(0, 4) == 0) continue;
            // 0 to 3 out of twelve pick the link type of that number, the rest are walks.
            const int kind = ::Random::Int(0, 12);
            ways.push_back({a, b, kind < 4 ? eLinkType(kind) : eLinkType::WALK, false});
        }
    return {places, ways};
}
