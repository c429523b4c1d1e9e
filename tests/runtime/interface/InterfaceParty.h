// A screen with an interface camera, and fingers on it.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/EventSystem.h"
#include "runtime/interface/InputModule.h"
#include "runtime/interface/RayCaster.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"

class InterfaceParty : public testing::Test {
protected:
    // The scene must be written before the game starts, as its camera and root are looked up right
    // afterwards. The camera shows 1080 units, one for each pixel of the screen's height. One step
    // lets the canvas settle before the test begins.
    InterfaceParty() {
        assets.WriteScene("Screen", R"({"objects": [
            {"id": "eye", "name": "Eye", "position": [0, 500, 0],
             "components": [{"Camera": {"_orthographicHeight": 1080, "_clears": false}}]},
            {"name": "Root", "rect": {}, "components": [{"Canvas": {"_camera": "#eye"}}, {"RayCaster": {}}]},
            {"name": "Events", "components": [{"EventSystem": {}}, {"InputModule": {}}]}]})");
        Game::Start();
        camera = SceneObject::Find<Camera>();
        root = SceneObject::FindByName("Root");
        Game::Step();
    }
    ~InterfaceParty() override { Game::Stop(); }

    // Writes the JSON as a template under a new name each time, so that no two descriptions share
    // one, and hangs a copy below the root.
    SceneObject& Add(const std::string& json) {
        const std::string name = "made" + std::to_string(++_made);
        assets.Write("templates/" + name + ".json", json);
        return *Clone(Resources::Load<SceneObject>(name), root);
    }
    // Takes the first element whose name begins with the given one, also if it is inactive. Names
    // in one test should therefore not begin alike.
    RectangleTransform& Find(const std::string& name) const {
        for (RectangleTransform* element : root->GetAllBelow<RectangleTransform>(true))
            if (element->Object().Name.starts_with(name)) return *element;
        throw std::runtime_error("There is no " + name);
    }
    // Pixels of an element's middle; the screen has 1920 x 1080.
    Vec2 PlaceOf(const std::string& name) const {
        const Vec3 p = camera->WorldToScreen(Find(name).Position());
        return {p.x, p.y};
    }
    // Steps the game once, so the handlers have run when it returns.
    void Touch(int id, Vec2 place, TouchPhase phase) {
        Input::InjectTouch(id, place, phase);
        Game::Step();
    }
    // Takes two steps and always uses finger 1, which must not be down already.
    void Tap(Vec2 place) {
        Touch(1, place, TouchPhase::Began);
        Touch(1, place, TouchPhase::Ended);
    }

    // Destroyed after the destructor's body, so the files last until the game has stopped.
    TestAssets assets;
    Camera* camera;
    SceneObject* root;

private:
    int _made = 0;
};
