// Places of an island, ways between them, and those who search and follow them.
#include <gtest/gtest.h>

#include <deque>
#include <map>

#include "Author.h"
#include "Messages.h"
#include "TestMap.h"
#include "ai/navigation/PathFindTester.h"
#include "ai/navigation/WpTestingTool.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"

namespace {

struct WaysTest : testing::Test {
    WaysTest() { Game::Start(); }
    ~WaysTest() override { Game::Stop(); }
};

using Sector = eLocalSectorFlags;

TEST_F(WaysTest, DirectionsFallIntoEightSectors) {
    const auto at = [](float degrees) {
        return Wp::GetSectorFlagFromLocalDirection(Quat::About(Vec3::Up(), degrees) * Vec3{0, 0.4f, 1});
    };
    for (int i = 0; i < Wp::NUM_SECTORS; ++i) {
        const Sector sector = Wp::GetSectorFlagFromIndex(i);
        EXPECT_EQ(at(float(i) * 45), sector);
        // A sector reaches 22.5 degrees to both sides of its middle. Opposite means four sectors
        // on: 6 gives (6 + 4) % 8 = 2.
        EXPECT_EQ(at(float(i) * 45 + 22), sector);
        EXPECT_EQ(at(float(i) * 45 - 22), sector);
        EXPECT_EQ(Wp::GetSectorFlagFromLocalDirection(Wp::DIR_TO_SECTOR_LOCAL[size_t(i)]), sector);
        EXPECT_EQ(Wp::GetSectorIndexFromFlag(Wp::GetOppositeSector(sector)), (i + 4) % 8);
    }
    // Right on these borders the lower sector wins. A direction straight up has no heading and
    // counts as ahead.
    EXPECT_EQ(at(22.5f), Sector::FRWRD);
    EXPECT_EQ(at(67.5f), Sector::FRWRD_RIGHT);
    EXPECT_EQ(Wp::GetSectorFlagFromLocalDirection(Vec3::Up()), Sector::FRWRD);
    EXPECT_EQ(Wp::GetOppositeSector(Sector(3)), Sector::BACK);
}

TEST_F(WaysTest, TheTreeFindsTheNearest) {
    Random::Seed(5);
    for (const bool isFlat : {false, true}) {
        KdTree<Transform> tree(isFlat);
        std::vector<Transform*> all;
        for (int i = 0; i < 300; ++i) {
            Transform& item = SceneObject::Create("Item").transform();
            item.SetPosition(Random::InSphere() * 20);
            tree.Add(item);
            all.push_back(&item);
        }
        for (int i = 0; i < 300; ++i) {
            const Vec3 from = Random::InSphere() * 25;
            const auto distance = [&](const Transform* item) {
                const Vec3 way = item->Position() - from;
                return Vec3{way.x, isFlat ? 0 : way.y, way.z}.Length();
            };
            const auto isBelow = [&](const Transform* item) { return item->Position().y <= from.y + 0.001f; };
            float nearest = INFINITY, nearestBelow = INFINITY;
            for (const Transform* item : all) {
                nearest = std::min(nearest, distance(item));
                if (isBelow(item)) nearestBelow = std::min(nearestBelow, distance(item));
            }
            // Distances are compared and not items, since two items may be equally near. Without
            // any item below, both sides are infinite.
            EXPECT_EQ(distance(tree.FindClosest(from)), nearest);
            const Transform* below = tree.FindClosestLevelOrBelow(from);
            EXPECT_EQ(below ? distance(below) : INFINITY, nearestBelow);
        }
        tree.RemoveAll([](Transform& item) { return item.Position().x > 0; });
        EXPECT_LE(tree.FindClosest({30, 0, 0})->Position().x, 0);
    }
}

TEST_F(WaysTest, AMapLoadsInSlicesAndABrokenListMeansNone) {
    std::vector<Vec3> places(1000);
    for (size_t i = 0; i < places.size(); ++i) places[i] = {float(i), 0, 0};
    TestMap map(places, {{3, 4}, {4, 5, eLinkType::JUMP, false}});
    // With true, places above the point are left out: from a height of 2 it finds place 4, from -1
    // none.
    EXPECT_EQ(map->FindClosestWpToPosition({4.3f, 2, 0}, true)->_uId, 4u);
    EXPECT_EQ(map->FindClosestWpToPosition({4.3f, -1, 0}, true), nullptr) << "all are higher";
    EXPECT_EQ(map->FindWpFromId(4)->GetLinkTypeToWp(5), eLinkType::JUMP);
    EXPECT_TRUE(map->FindWpFromId(4)->GetLinksInSectorByIndex(-1).empty()) << "nothing leads ahead";

    map->ResetForInit();
    EXPECT_EQ(map->FindClosestWpToPosition({}, false), nullptr);
    // A thousand iterations don't finish a thousand places with their links, so the first call
    // returns false and the second completes the map.
    EXPECT_FALSE(map->Init(1000));
    EXPECT_TRUE(map->Init(1000));

    std::string bytes = map->_pWpListDataFile()->Bytes();
    // The text now breaks off in the middle. That is reported once, by ResetForInit, and Init must
    // still come to an end, with an empty map.
    bytes.resize(bytes.size() / 2);
    map->_pWpListDataFile(Resources::Make<TextResource>(bytes));
    Messages messages;
    map->ResetForInit();
    EXPECT_EQ(messages.problems.size(), 1u);
    EXPECT_FALSE(map.maps->HasMapForActorType("Hopper"));
    while (!map->Init(1000)) {
    }
    EXPECT_EQ(map->FindClosestWpToPosition({}, false), nullptr);
}

// ---- the search ----

// As it is described: every place has its turn, whether it can step or not.
class PlainSearch {
public:
    // Keeps to the sector of dir for the whole search. The start gets its links ahead at once,
    // with checked at 0, so they score one less than on its later look into the same sector, which
    // therefore improves nothing.
    PlainSearch(WpMap& map, Wp& start, Wp& end, Vec3 dir, bool canJump)
        : _map(map), _end(end), _canJump(canJump), _sector(start.GetSectorIndexFromWorldSpaceDirection(dir)) {
        _plots.push_back({&start, nullptr, 0, eLinkType::WALK, Links(start, _sector)});
    }

    int steps = 0, calls = 0;
    std::optional<bool> found;
    std::vector<uint32_t> way;  // from the end

    void Run() {
        while (!found) Call();
    }

private:
    struct Plot {
        Wp* wp;
        Plot* prev;
        float score;
        eLinkType type;
        std::vector<WpLink> links;
        int checked = 0, traversed = 0;
        // backTracked lets a place look beyond its first three sectors; deadEnd bars it until a
        // cheaper way reaches it.
        bool backTracked = false, deadEnd = false;
    };

    static std::vector<WpLink> Links(Wp& wp, int sector) {
        const auto links = wp.GetLinksInSectorByIndex(sector);
        return {links.begin(), links.end()};
    }
    void End(Plot* plot) {
        // Coming near counts as found too: a search that runs dry ends with the closest place, or
        // with null if it never left the start.
        found = plot != nullptr;
        for (; plot; plot = plot->prev) way.push_back(plot->wp->_uId);
    }

    void Call() {
        ++calls;
        // Counts turns without a step. If a call begins with three places that can't step, it ends
        // on the third turn, before that place is tried; after a step, each of the three has its
        // turn first.
        size_t inVain = 0;
        bool wasStep = false, isFirst = true;
        for (int budget = PathFinder::NUM_STEPS_PER_FRAME; budget > 0 && !found;) {
            if (_next >= _plots.size()) _next = 0;
            Plot& plot = _plots[_next++];
            if (wasStep) inVain = 0;
            else if (_plots.size() >= 2 ? inVain + 1 >= _plots.size() : !isFirst) return End(_closest);
            else ++inVain;
            isFirst = false;
            // Asked once for each turn, because MayStep also changes the marks of this place and
            // the one before it. A turn without a step leaves the budget as it is.
            wasStep = MayStep(plot);
            if (!wasStep) continue;
            ++steps, --budget;
            Step(plot);
        }
    }
    static bool MayStep(Plot& plot) {
        if (plot.deadEnd) return false;
        // All links at hand are used up. After eight sectors the place before is set free to look
        // farther, and this one is a dead end if it led nowhere; after three sectors in vain it
        // sets itself free.
        if (plot.links.empty()) {
            if (plot.checked >= 8) {
                if (plot.traversed == 0) plot.deadEnd = true;
                if (plot.prev) plot.prev->backTracked = true;
            } else if (plot.checked == 3 && plot.traversed == 0) plot.backTracked = true;
        }
        // Links still left when checked reaches 8 are not followed, and those left at 3 wait until
        // the place is set free.
        return !plot.deadEnd && plot.checked <= 7 && (plot.backTracked || plot.checked < 3);
    }
    void Step(Plot& plot) {
        if (plot.links.empty()) {
            // Ahead first, then right and left by turns, and back last: for sector 0 that is 0, 1,
            // 7, 2, 6, 3, 5, 4. Adding 8 keeps the remainder from going below zero.
            const int turns[] = {0, 1, -1, 2, -2, 3, -3, 4};
            plot.links = Links(*plot.wp, (_sector + turns[plot.checked++] + 8) % 8);
        }
        if (plot.links.empty()) return;
        // A copy, since the erase would invalidate a reference. A link that is then turned down
        // has still cost a step.
        const WpLink link = plot.links.front();
        plot.links.erase(plot.links.begin());
        if (link._type == eLinkType::JUMP && !_canJump) return;
        Wp* const target = _map.FindWpFromId(link._idWp);
        if (!target || (plot.prev && plot.prev->wp == target)) return;
        const std::map<eLinkType, float> costs{{eLinkType::DROP, 1.f}, {eLinkType::FALL, 3.f}, {eLinkType::JUMP, 8.f}};
        const float cost = costs.contains(link._type) ? costs.at(link._type) : 0;
        const bool isSecondJump = link._type == eLinkType::JUMP && plot.type == eLinkType::JUMP;
        // A fall in the second sector looked into, from a place with a score of 1, gives 1 + 2 + 3
        // = 6. A second jump in a row costs 16 in place of 8.
        const float score = plot.score + float(plot.checked) + (isSecondJump ? 16 : cost);
        auto known = std::ranges::find(_plots, target, &Plot::wp);
        if (known == _plots.end()) {
            _plots.push_back({target, &plot, score, link._type, {}});
            ++plot.traversed;
            const Vec3 goal = _end._pPosition();
            const float distance = (target->_pPosition() - goal).LengthSqr();
            if (distance < _closestDistance) _closestDistance = distance, _closest = &_plots.back();
            known = _plots.end() - 1;
        } else if (known->score > score) {
            // A cheaper way gives the place a new predecessor and lets it search on if it has
            // sectors left; scores of places beyond it stay as they were.
            known->backTracked = known->deadEnd = false;
            known->type = link._type, known->score = score, known->prev = &plot;
            ++plot.traversed;
        }
        // The first way to touch the end is taken, even if a cheaper one might follow.
        if (target == &_end) End(&*known);
    }

    WpMap& _map;
    Wp& _end;
    const bool _canJump;
    const int _sector;
    // A deque, because prev and _closest point into it and growing at the end doesn't move its
    // elements.
    std::deque<Plot> _plots;
    size_t _next = 0;
    Plot* _closest = nullptr;
    float _closestDistance = INFINITY;
};

TEST_F(WaysTest, TheSearchTakesTurnsAsDescribed) {
    Random::Seed(11);
    int found = 0, farther = 0;
    for (int round = 0; round < 60; ++round) {
        const TestMap map = TestMap::Random(Random::Int(2, round % 2 ? 40 : 500), 30);
        for (int search = 0; search < 5; ++search) {
            const auto& all = map->_pWpsIterate();
            const Wp &start = *all[size_t(Random::Int(0, int(all.size())))],
                     &end = *all[size_t(Random::Int(0, int(all.size())))];
            const bool canJump = Random::Int(0, 2);
            const Vec3 dir = (end._pPosition() - start._pPosition()).Normalised();
            PlainSearch plain(*map, *map->FindClosestWpToPosition(start._pPosition(), true),
                              *map->FindClosestWpToPosition(end._pPosition(), false), dir, canJump);
            plain.Run();

            const auto finder = PathFinderPool::GetPathFinder();
            finder->SetUp(start._pPosition(), end._pPosition(), &*map, canJump);
            finder->_pDirection(dir);
            ASSERT_TRUE(finder->StartSearch());
            while (finder->_pIsWorking()) finder->Update();
            ASSERT_EQ(finder->_pNumIterations(), plain.steps);
            // A way of one place comes about when start and end are the same and the search comes
            // round to it; the finder doesn't count that as found.
            ASSERT_EQ(finder->_pHasFoundDestination(), *plain.found && plain.way.size() > 1);
            if (!finder->_pHasFoundDestination()) continue;
            ++found;
            farther += plain.calls > 1;
            std::vector<uint32_t> way;
            for (const PathPlot* plot = finder->_pPath()->_pLastPlot(); plot; plot = plot->_prev)
                way.push_back(plot->_wpUId);
            ASSERT_EQ(way, plain.way);
            ASSERT_EQ(finder->_pPath()->_pCount(), way.size()) << "nothing else is left";
        }
        Destroy(map.maps->Object());
    }
    // Guards against a test that compares little: of 300 searches more than 100 must find a way,
    // and more than 20 of those must need a second call.
    EXPECT_GT(found, 100);
    EXPECT_GT(farther, 20);
}

// ---- following ----

TEST_F(WaysTest, AWayIsFollowedThroughJumpsAndPlacesAtOnePoint) {
    // Places 1 and 2 share a point, so the way measures 2 + 0 + 2 + 2 = 6.
    const TestMap map({{0, 0, 0}, {0, 0, 2}, {0, 0, 2}, {0, 0, 4}, {0, 0, 6}},
                      {{0, 1}, {1, 2}, {2, 3, eLinkType::JUMP}, {3, 4}});
    const auto finder = PathFinderPool::GetPathFinder();
    finder->SetUp({}, {0, 0, 7}, &*map, true);
    finder->StartSearch();
    while (finder->_pIsWorking()) finder->Update();
    const PathAi& path = *finder->_pPath();
    EXPECT_EQ(path._pLengthTotal(), 6);

    uint32_t at = path._pUIdFirstPlot();
    const uint32_t goal = path._pLastPlot()->_wpUId;
    // The position is moved onto the way, from 0.5 beside it. The follow point lies farther along
    // from there, at 1 + 2.5 = 3.5, but never beyond the last place.
    EXPECT_EQ(path.GetPositionOnPath(at, {0.5f, 0, 1}, 0.2f), (Vec3{0, 0, 1}));
    EXPECT_EQ(path.GetFollowPoint(at, {0, 0, 1}, 2.5f), (Vec3{0, 0, 3.5f}));
    EXPECT_EQ(path.GetFollowPoint(at, {0, 0, 1}, 50), (Vec3{0, 0, 6}));
    for (int i = 0; i < 3; ++i) path.GetPositionOnPath(at, {0.5f, 0, 2.1f}, 0.2f);
    EXPECT_EQ(path.GetCurrentLinkType(at), eLinkType::JUMP) << "two places at one point don't hold anybody up";
    // 4.3 lies past the landing place but 0.3 away from it, more than the 0.2 allowed; 3.9 is near
    // enough and ends the jump.
    path.GetPositionOnPath(at, {0, 0, 4.3f}, 0.2f);
    EXPECT_EQ(path.GetCurrentLinkType(at), eLinkType::JUMP) << "he has to land there";
    path.GetPositionOnPath(at, {0, 0, 3.9f}, 0.2f);
    path.GetPositionOnPath(at, {0, 0, 6.1f}, 0.2f);
    EXPECT_EQ(at, goal);
}

// ---- developers' tools ----

TEST_F(WaysTest, ToolsTryTheWaysOfAScene) {
    const TestMap map({{0, 0, 0}, {0, 0, 2}, {0, 0, 4}}, {{0, 1}, {1, 2}});
    // A search keeps what the start-up would make anew.
    while (map.maps->_pInitialisationState() != InitialisationState::FINISHED) Game::Step();
    const auto marker = [](Vec3 place) {
        Transform& made = SceneObject::Create("Marker").transform();
        made.SetPosition(place);
        return Ref<Transform>(made);
    };
    auto& tool = SceneObject::Create("Tool").Add<WpTestingTool>();
    Messages messages;
    tool.TestPathFindInDir();
    EXPECT_THAT(messages.problems,
                testing::ElementsAre("WpTestingTool - No test start trans defined, cant carry out test."));
    Author(tool, "_transTestStart", marker({0, 1, 0.2f}));
    Author(tool, "_transTestEnd", marker({0, 0, 5}));
    Author(tool, "_transTestDir", marker({0, 0, 9}));
    Author(tool, "_maps", map.maps);
    tool.TestClosestWp(false);
    EXPECT_EQ(tool._pWp()->_uId, 0u);
    tool.TestPathFindInDir();
    for (int i = 0; i < 5; ++i) {
        tool._pIterate();
        Game::Step();
    }
    EXPECT_TRUE(tool._pIsDone());
    EXPECT_EQ(messages.problems.size(), 1u);

    auto& tester = SceneObject::Create("Tester").Add<PathFindTester>();
    Author(tester, "_startPos", marker({0, 1, 0}));
    Author(tester, "_endPos", marker({0, 0, 5}));
    Author(tester, "_dirMarker", marker({0, 0, 9}));
    Author(tester, "_maps", map.maps);
    Author(tester, "_actorTypeNameId", std::string("Hopper"));
    tester._startNewPathFind = tester._autoFinish = true;
    // More frames than are needed: the search takes its two steps, from 0 to 1 and from 1 to 2,
    // and then rests.
    for (int i = 0; i < 9; ++i) Game::Step();
    EXPECT_EQ(tester._pNumIterations(), 2) << "one in each frame";
    EXPECT_TRUE(tester._pPathFinder()._pHasFoundDestination());
}

}  // namespace
