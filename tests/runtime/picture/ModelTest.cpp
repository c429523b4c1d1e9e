/*
 * Reads models from text and checks the meshes, messages and scene objects that come of them, then
 * how renderers share materials. Model::Read turns the text into parts with a mesh each and
 * reports what it cannot read as a message, which the tests collect in Messages. In a running game
 * a template names a model, and its parts become child objects with their components.
 */
#include "runtime/picture/Model.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Cloth.h"
#include "runtime/picture/MeshRenderer.h"

namespace {

// From the middle of the shape every face is seen from behind.
void ExpectFacesOutwards(const Mesh& mesh) {
    Vec3 middle;
    // Dividing before adding gives the average of the vertices. The check suits shapes whose faces
    // all look away from that average; a deeply hollow one would fail it although its faces are
    // right.
    for (const MeshVertex& vertex : mesh.Vertices()) middle += vertex.position / float(mesh.Vertices().size());
    for (const auto& slot : mesh.Slots())
        for (size_t i = 0; i < slot.size(); i += 3) {
            // Three indices in a row make a triangle.
            const Vec3 a = mesh.Vertices()[slot[i]].position, b = mesh.Vertices()[slot[i + 1]].position,
                       c = mesh.Vertices()[slot[i + 2]].position;
            // The order of the corners decides the sign: a = (0,0,0), b = (0,1,0), c = (1,0,0)
            // gives the normal (0,0,1), and swapping b and c turns it round. The small negative
            // limit allows for rounding, and a triangle without area gives 0 and passes.
            EXPECT_GE(Dot(Cross(c - a, b - a), a - middle), -1e-4f);
        }
}

TEST(ModelTest, ShapesAreClosedAndSeenFromOutside) {
    // The two prisms have the same outline listed in opposite directions, so the reader must turn
    // the faces outwards whichever way the corners run. The limbs and roads also cover bent,
    // sideways and climbing paths.
    for (const char* shape :
         {"box 0 1 0 1 2 3 #ff0000 top=0.5,0.5", "ball 0 0 0 1 2 3 8 #ff0000", "tube 0 0 0 1 0.5 2 8 @_Main",
          "tube 0 0 0 1 0.5 2 5 @_Main turn=0,0,40", "prism 0 0 0 1 -1,-1 1,-1 0,1 #ff0000",
          "prism 0 0 0 1 0,1 1,-1 -1,-1 #ff0000", "tube 0 0 0 2 1.5 3 9 #ff0000 rough=0.1",
          "limb 0,0,0:1 0,2,0.2:1.2 0.3,4,0:0.5 6 #ff0000", "limb 0,0,0:1 3,0,0.2:1 5 #ff0000",
          "limb 0,0,0:1 0,2,0.2:1.2 0.3,4,0:0.5 6 #ff0000 smooth", "road 0,0,0:1 0,0,3:1 #ff0000 thick=0.5",
          "road 0,0,0:1 -2,1,0:1 -4,2,0:1 #ff0000",
          "faces 0,0,0 1,0,0 0,1,0 0,0,1 : 0,1,2 0,3,1 0,2,3 1,3,2 #ff0000"}) {
        Messages messages;
        const auto model = Model::Read("m", std::string("part a\n ") + shape);
        EXPECT_THAT(messages.texts, testing::IsEmpty()) << shape;
        ASSERT_EQ(model->parts.size(), 1u);
        ASSERT_FALSE(model->parts[0].mesh->Vertices().empty());
        ExpectFacesOutwards(*model->parts[0].mesh);
    }
}

TEST(ModelTest, ABrokenModelGivesOneLineAndAStandIn) {
    // In turn: no part at all, a shape before the first part, a missing colour, two bad lines at
    // once, a corner number of 7 where there is one corner, and a word too many. Even the text
    // with two bad lines gives a single message.
    for (const char* text :
         {"", "box 0 0 0 1 1 1 #ffffff", "part a\nbox 0 0 0 1 1 1", "part a\nbax 0\nbox x 0 0 1 1 1 #fff",
          "part a\nfaces 0,0,0 : 0,1,7 #ffffff", "part a\nbox 0 0 0 1 1 1 #ffffff more"}) {
        Messages messages;
        const auto model = Model::Read("m", text);
        EXPECT_EQ(messages.texts.size(), 1u) << text;
        EXPECT_FALSE(model->parts.at(0).mesh->Vertices().empty()) << text;
    }
}

TEST(ModelTest, BlendsNeedTheSameShapes) {
    // The text ends in a space so that a test can append to the last line. With bulge=1 the blend
    // differs from the part in its places alone; with a box on a further line it has one shape
    // more than the part.
    const std::string sail = "part a\nsheet 0 0 0 1 1 2 2 @_Main bulge=0\nblend open\nsheet 0 0 0 1 1 2 2 @_Main ";
    const auto model = Model::Read("m", sail + "bulge=1");
    const Mesh& mesh = *model->parts[0].mesh;
    EXPECT_EQ(mesh.Blends(), std::vector<std::string>{"open"});
    // Vertex 4 lies where the sheet bulges in full: z is 0 in the part itself and 1 in the blend.
    // The bounds must reach to 1 as well, since they have to hold the opened sail.
    EXPECT_FLOAT_EQ(mesh.Vertices()[4].position.z, 0);
    EXPECT_FLOAT_EQ(mesh.Vertices()[4].blends[0].z, 1);
    EXPECT_FLOAT_EQ(mesh.Bounds().Maximum().z, 1);
    Messages messages;
    Model::Read("m", sail + "\nbox 0 0 0 1 1 1 #ffffff");
    EXPECT_EQ(messages.texts.size(), 1u);
}

TEST(ModelTest, AnObjectGetsItsParts) {
    TestAssets assets;
    // The model, template and scene are written before the game starts, because starting loads the
    // scene. The flag is off in the model and the scene switches it on. The change names it as
    // ship/flag, by the template's id and the part, although it hangs below the hull.
    assets.Write("models/ship.txt",
                 "part hull tag=Wood\nbox 0 0 0 1 1 1 #ffffff\npart flag in=hull at=0,3,0 cloth=left off\n"
                 "sheet 0 0 0 1 1 1 1 #ff0000");
    assets.Write("templates/Ship.json", R"({"name": "Ship", "id": "ship", "model": "ship", "layer": 3})");
    assets.WriteScene("Sea", R"({"objects": [{"id": "s", "template": "Ship",
        "changes": {"ship/flag": {"active": true}}}]})");
    Game::Start();
    const Transform* ship = &SceneObject::FindByName("Ship")->transform();
    ASSERT_TRUE(ship->FindChild("hull/flag"));
    const SceneObject &hull = ship->FindChild("hull")->Object(), &flag = ship->FindChild("hull/flag")->Object();
    EXPECT_EQ(hull.Tag, "Wood");
    EXPECT_TRUE(hull.Get<MeshRenderer>()->GetMesh());
    EXPECT_EQ(flag.transform().Position(), Vec3(0, 3, 0));
    EXPECT_TRUE(flag.Get<Cloth>());
    EXPECT_TRUE(flag.IsActive());
    Game::Stop();
}

TEST(RendererTest, OneObjectsLookLeavesTheOthersAlone) {
    Game::Start();
    MeshRenderer &a = SceneObject::Create("a").Add<MeshRenderer>(), &b = SceneObject::Create("b").Add<MeshRenderer>();
    Material& skin = DataAsset::Make<Material>();
    a.SetSharedMaterial(skin), b.SetSharedMaterial(skin);
    const int hue = Material::Id("_Hue");
    // Asking for its own material gives a a copy, so the 0.5 reaches neither skin nor b. Asking
    // again returns the same copy until another shared material is set.
    a.OwnMaterial().values.SetNumber(hue, 0.5f);
    EXPECT_EQ(skin.values.Number(hue), 0);
    EXPECT_TRUE(b.SharedMaterial() == &skin);
    Material& own = a.OwnMaterial();
    EXPECT_EQ(&a.OwnMaterial(), &own);
    Material& other = DataAsset::Make<Material>();
    a.SetSharedMaterial(other);
    EXPECT_NE(&a.OwnMaterial(), &own);
    MaterialValues values;
    values.SetNumber(hue, 1);
    b.SetOverride(values);
    // An override belongs to the renderer and not to the material, so it outlasts the change of
    // material. A renderer that was given none returns null.
    b.SetSharedMaterial(other);
    EXPECT_EQ(b.Override(0)->Number(hue), 1);
    EXPECT_EQ(a.Override(0), nullptr);
    Game::Stop();
}

}  // namespace
