// What lives and drifts in the seas.
#include <gtest/gtest.h>

#include "Author.h"
#include "match/FarIsles.h"
#include "match/Flotsam.h"
#include "match/SeaBird.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/WaterSurface.h"
#include "ships/TestSea.h"

TEST(SeaLifeTest, BirdsKeepAwayFromFightsAndComeBack) {
    TestSea sea;
    const Vec3 home{20, 12, 0};
    SceneObject& bird = SceneObject::Create("Bird");
    bird.transform().SetPosition(home);
    bird.Add<SeaBird>();
    // The first ship is close to the bird's home and the second 285 away from it, so for now no
    // two ships are near each other.
    ActorLogicBoat &one = sea.Launch({15, 0, 0}), &other = sea.Launch({300, 0, 0});
    TestSea::Run(4);
    EXPECT_LT(Distance(bird.transform().Position(), home), 1) << "one ship alone does not fight";
    // The ships are now 10 apart beside the bird's home. Their nearness is enough to drive it off;
    // the test fires no shot.
    other.transform().SetPosition({25, 0, 0});
    TestSea::Run(5);
    EXPECT_GT(Distance(bird.transform().Position(), home), 20);
    // One ship leaves and the other stays near the home, so the bird has to come back although a
    // ship is still there.
    one.transform().SetPosition({-300, 0, 0});
    TestSea::Run(16);
    EXPECT_LT(Distance(bird.transform().Position(), home), 1);
}

TEST(SeaLifeTest, FlotsamKeepsClearOfIslandsAndMakesWayForShips) {
    TestSea sea;
    SceneObject::Create("Camera").Add<Camera>().SetMain(true);
    TestSea::RaiseIsland({30, 0, 0});
    SceneObject& flotsam = SceneObject::Create("Flotsam");
    flotsam.Add<Flotsam>().SetModels({"things/barrel"});
    TestSea::Run(0.1f);
    // Stops the test if nothing was made, as nearest would then stay null and be dereferenced
    // below.
    ASSERT_GT(flotsam.transform().ChildCount(), 40);
    const Transform* nearest = nullptr;
    for (const Transform* thing : flotsam.transform().Children()) {
        EXPECT_GT(Distance(thing->Position(), {30, 0, 0}), 4);
        // Picks the thing closest to the origin; the island at x = 30 plays no part in the choice.
        if (!nearest || thing->Position().Length() < nearest->Position().Length()) nearest = thing;
    }
    // No boat is launched: a bare object with KeptInView is enough of a ship for the flotsam. It
    // starts 1 away from the thing and does not move by itself, so a distance above 3 shows that
    // the thing has given way.
    SceneObject& ship = SceneObject::Create("Ship");
    ship.transform().SetPosition(nearest->Position() + Vec3{1, 0, 0});
    ship.Add<KeptInView>();
    TestSea::Run(2);
    EXPECT_GT(Distance(nearest->Position(), ship.transform().Position()), 3);
}

TEST(SeaLifeTest, WhatLiesBelowTheSeaIsSpreadOverIt) {
    constexpr float Apart = 25;  // metres
    TestSea sea;
    SceneObject& bed = SceneObject::Create("SeaBed");
    // Set before the first step, so that the things are laid out as lying below from the start.
    Author(bed.Add<Flotsam>(), "_isBelow", true);
    bed.Get<Flotsam>()->SetModels({"seabed/sandbank"});
    TestSea::Run(0.1f);
    const auto things = bed.transform().Children();
    ASSERT_GT(things.size(), 20);
    for (const Transform* thing : things)
        for (const Transform* other : things)
            if (thing != other) ASSERT_GE(Distance(thing->Position(), other->Position()), Apart);
}

TEST(SeaLifeTest, FarIslesLeaveRoomForTheCameraBehindShipsAtTheEdge) {
    // Together they give a circle of 210 around the middle that must stay free of land.
    constexpr float Start = 164, Behind = 46;  // metres: from the middle to the farthest ship, and on to its camera
    TestSea sea("NONE", TestSea::Ships::REAL);
    SceneObject& isles = SceneObject::Create("FarIsles");
    isles.Add<FarIsles>().SetModels({"islands/crater", "islands/dyke"});
    TestSea::Run(0.1f);
    const auto parts = isles.GetAllBelow<MeshRenderer>();
    ASSERT_GT(parts.size(), 20);
    for (const MeshRenderer* part : parts)
        for (const auto& point : part->GetMesh()->Vertices()) {
            // Measures each vertex in the world, since an island's shore can reach inside the
            // circle while its centre lies outside. Height is left out, so a high peak does not
            // count as far away.
            const Vec3 place = part->transform().PointToWorld(point.position);
            ASSERT_GT((Vec2{place.x, place.z}.Length()), Start + Behind);
        }
}
