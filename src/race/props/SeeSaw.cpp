/*
 * Shows the model of the chosen colour and prepares the colliders and the plank's body, once, on
 * creation.
 */
#include "race/props/SeeSaw.h"

#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"

DESCRIBE(SeeSaw, Component, _color, _modelPink, _modelYellow, _seeSawRigidbody)

void SeeSaw::OnCreation() {
    if (_modelPink) _modelPink->SetActive(_color == EColor::Pink);
    if (_modelYellow) _modelYellow->SetActive(_color == EColor::Yellow);
    PhysicsMaterial dull;
    dull._bounceCombine = PhysicsMaterial::Combine::Minimum;
    for (Collider* const part : Object().GetAllBelow<Collider>(true)) part->SetMaterial(dull);
    if (!_seeSawRigidbody) return;
    _seeSawRigidbody->Sleep();
    // With the centre ten units down, a tilt moves it sideways and gravity pulls it back, as with
    // a pendulum.
    _seeSawRigidbody->SetCentreOfMass({0, -10, 0});  // so that it comes to lie level again
}
