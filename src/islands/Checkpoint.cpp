/*
 * Builds a trigger box between two flags and tells a hopper that enters it which checkpoint he has
 * reached. The contact goes from the detector on the box through its event to OnReached. With a
 * flag missing no box is made, so OnReached can use both flags unasked.
 */
#include "islands/Checkpoint.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/BoxCollider.h"

DESCRIBE(CheckpointFlag, Component, _animation)
DESCRIBE(Checkpoint::CharacterDetector, Component)
DESCRIBE(Checkpoint, Component, _flagL, _flagR)

void CheckpointFlag::Spin() {
    if (!_animation) return;
    _animation->Stop();
    _animation->Play();
}

void Checkpoint::CharacterDetector::OnTriggerEntered(Collider& other) {
    if (auto* const hopper = other.Object().Get<ActorLogicIslandHopper>()) OnCharacterEnter(*hopper);
}

void Checkpoint::OnCreation() {
    if (!_flagL || !_flagR) return;
    const Vec3 left = _flagL->transform().LocalPosition(), right = _flagR->transform().LocalPosition();
    // Flags 4 apart give a box 12 wide, which reaches 4 beyond each of them.
    const Vec3 across = right - left, size{3 * across.Length(), 20, 2}, scale = transform().WorldScale();
    _respawnPosition = (left + right) / 2;

    SceneObject& gate = SceneObject::Create("collider", &Object());
    gate.Layer = GlobalDefines::LAYER_IR_TRIGGER;
    gate.transform().SetLocalPosition(_respawnPosition);
    // Lays the box's x axis along the line between the flags: across = (0, 0, 4) gives -90
    // degrees.
    gate.transform().SetLocalRotation(Quat::About(Vec3::Up(), -std::atan2(across.z, across.x) / DegreesToRadians));
    // Divided by the checkpoint's own scale to keep the size: at scale 2, a width of 12 becomes 6.
    gate.transform().SetLocalScale({size.x / scale.x, size.y / scale.y, size.z / scale.z});
    _respawnTransform = gate.transform();
    auto& volume = gate.Add<BoxCollider>();
    volume.SetCentre({0, 0.5f, 0});
    volume.SetTrigger(true);
    auto& detector = gate.Add<CharacterDetector>();
    detector.OnCharacterEnter.Add(this, &Checkpoint::OnReached);
}

void Checkpoint::OnReached(ActorLogicIslandHopper& hopper) {
    // Compared with the last one alone, so going back to an earlier checkpoint counts again.
    if (hopper._pLastCheckpoint() == this) return;
    SoundFacade::PlayOneShotSFX("GAME_CHECKPOINT", Ref<Transform>(transform()));
    _flagL->Spin();
    _flagR->Spin();
    hopper.OnReachedCheckpoint(this);
}
