/*
 * Carries a ship's state from its owner to the other machines: one half writes it, the other reads
 * it and hands it on to the ship, its visual and its hopper. The fields written here bear no tags.
 * Both halves ask Includes about the same types in the same order, and a difference in order or
 * width would shift whatever follows. Reading takes the bytes at once, but wraps what they bring
 * about in effects that go to reader.Then.
 */
#include "ships/MsgData_ActorSyncDataBoat.h"

#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/Cannon.h"

using enum eSyncDataBoat;
// Includes is asked with the type's number, so 0 to 31 fit; a 33rd type stops the build here.
static_assert(int(NUM_SYNCABLE_TYPES) <= 32, "a message has a bit for each");

MsgData_ActorSyncDataBoat::MsgData_ActorSyncDataBoat(ActorMessagesBoat& actorMsgs)
    : MsgData_ActorSyncDataProject(actorMsgs), _actorMsgsBoat(actorMsgs) {}

// The order of the two halves is the contract between machines.
void MsgData_ActorSyncDataBoat::OnSerialiseToByteArray(MessageWriter& writer) {
    // The base's part goes first, and the reader lets the base read first, too.
    MsgData_ActorSyncDataProject::OnSerialiseToByteArray(writer);
    const ActorMessagesBoat& ship = *_actorMsgsBoat;
    ActorLogicBoat& logic = *ship._pActorLogicBoat();
    // The hopper is reached by way of the visual, and each step may yield null; the hopper's flags
    // then go out as 0.
    const ActorLogicIslandHopper* const hopper =
        ship._pActorVisBoat() ? ship._pActorVisBoat()->_pActorHopper() : nullptr;
    const ActorDataIslandHopper* const hopperData = hopper ? hopper->_pActorDataIslandHopper() : nullptr;
    // The value is worked out even if its type isn't included, so each getter below has to cope
    // with a ship that lacks the part. What goes out is as wide as the argument's own type: hence
    // the casts to int32_t, which the reader expects.
    const auto put = [&](eSyncDataBoat type, const auto& value) {
        if (Includes(int(type))) writer.Write(value);
    };
    // Without syncable data the target is -1, still written in full, because the reader counts on
    // a number wherever the bit is set.
    const auto target = [&](eSyncDataBoat type) {
        put(type, int32_t(ship._pSyncableData() ? ship._pSyncableData()->Target(type) : -1));
    };

    put(DATA_FLAGS, int32_t(ship._pActorDataBoat()->_pFlagsBoat()));
    // For an event the bit is the news. The true behind it is there because the reader takes a
    // bool for it.
    put(USED_HEALTH_PACK, true);
    // Health, rotation and speed go out without a cast, so their getters have to yield floats:
    // that is what the reader takes.
    put(HEALTH, logic._pHealth());
    put(ROTATION, ship._pRotationSync());
    put(SPEED, ship._pSpeedSync());
    // Two floats under one bit, x and then z. The height is not sent; the reader puts 0 for it.
    put(POSITION, ship._pPositionSync().x);
    put(POSITION, ship._pPositionSync().z);
    // A count, then index and ball type of each birth: three births take 4 + 3 * 8 = 28 bytes.
    if (Includes(int(CANNON_BALL_BIRTH))) {
        writer.Write(int32_t(logic._pCannonBallBirths().size()));
        for (const CannonBallBirth& birth : logic._pCannonBallBirths()) {
            writer.Write(int32_t(birth._index));
            writer.Write(int32_t(birth._ballType));
        }
        // Here the guns fire as they do on the others' machines.
        if (ship._pActorVisBoat()) ship._pActorVisBoat()->HandleCannonBirthData(logic._pCannonBallBirths());
        // Only after writing and firing, or the births would be lost; left in the list, they would
        // be fired again with the next message. Writing thus changes the ship: a second call would
        // send a count of 0.
        logic._pCannonBallBirths().clear();
    }
    put(SKULL_TIME, ship._pSkullTimeSync());
    put(COINS, int32_t(ship._pCoinSync()));
    target(SPLINTER_SHOT_ID);
    put(ENGAGED_DRAGONS_BREATH, true);
    target(BADEMEDICINE_SHOT_ID);
    target(BURNEM_SHOT_ID);
    target(BLUNDERBUSS_SHOT_ID);
    put(FLAGS_CAPTURED, int32_t(ship._pFlagSync()));
    put(SCREAMED, true);
    target(METEOR_CALL);
    target(LIFESTEAL_TARGET_ID);
    put(SPAWN_TURRET, true);
    put(CAPTURE_SYNC, int32_t(ship._pCaptureSync()));
    // The whole Vec3 goes out, height included, unlike POSITION.
    put(HOPPER_POS, ship._pHopperPosSync());
    put(HOPPER_FLAGS, int32_t(hopperData ? hopperData->_pFlagsIslandHopper() : 0));
    put(HOPPER_FLAGS_BASE, int32_t(hopperData ? hopperData->_pFlagsBase() : 0));
    put(HOPPER_JUMP, true);
    put(HOPPER_MELEE, true);
    put(CHESTS, int32_t(ship._pChestsSync()));
    put(INPUT, ship._pInputSync().x);
    put(INPUT, ship._pInputSync().y);
    target(WEIGH_ANCHOR_TARGET_ID);
    put(POWERUPS, ship._pPowerUpSync());
}

// Has to mirror the writing half line by line: whoever adds a type puts it at the same place in
// both.
void MsgData_ActorSyncDataBoat::OnDeSerialiseFromByteArray(MessageReader& reader) {
    MsgData_ActorSyncDataProject::OnDeSerialiseFromByteArray(reader);
    // The effects below copy these pointers, not references to them, so they don't depend on this
    // call's locals. The objects themselves have to be alive when an effect runs.
    ActorMessagesBoat* const ship = _actorMsgsBoat.Get();
    ActorVisualBoat* const visual = ship->_pActorVisBoat();
    const ActorLogicIslandHopper* const hopper = visual ? visual->_pActorHopper() : nullptr;
    ActorDataIslandHopper* const hopperData = hopper ? hopper->_pActorDataIslandHopper() : nullptr;
    ActorVisualIslandHopper* const hopperVisual = hopper ? hopper->_pActorVisIslandHopper() : nullptr;

    // What a ship here has no part for is read over.
    const auto take = [&]<class T>(eSyncDataBoat type, const void* receiver, T, auto effect) {
        if (!Includes(int(type))) return;
        // Reads before it asks for the receiver: if a ship without a hopper left out its four
        // bytes of flags, the next field would begin with them.
        T value = reader.Read<T>();
        if (receiver) reader.Then([effect, value = std::move(value)] { effect(value); });
    };
    const auto event = [&](eSyncDataBoat type, const void* receiver, auto effect) {
        take(type, receiver, false, [effect](bool happened) {
            if (happened) effect();
        });
    };
    // What stays in the sea for a while. Its owner may tell anything.
    const auto ability = [&](eSyncDataBoat type, auto none, auto effect) {
        // The ship is asked inside the effect, so a refused value has been read already and the
        // fields after it stay in place.
        take(type, visual, none, [=](auto value) {
            if (ship->CanBeUsedAgain(type)) effect(value);
        });
    };
    // Only the types of these two count: they tell take what to read, an int32_t or a float. Their
    // values are never used.
    const int32_t number = 0;
    const float amount = 0;

    take(DATA_FLAGS, ship, number, [=](int value) { ship->_pActorDataBoat()->_pFlagsBoat(value); });
    event(USED_HEALTH_PACK, visual, [=] { visual->OnUsedHealthPack(); });
    take(HEALTH, ship, amount, [=](float value) { ship->_pActorLogicBoat()->_pHealth(value); });
    take(ROTATION, ship, amount, [=](float value) { ship->_pRotationSync(value); });
    take(SPEED, ship, amount, [=](float value) { ship->_pSpeedSync(value); });
    if (Includes(int(POSITION))) {
        // Declarators are evaluated from left to right, so x is read before z, as it was written.
        const float x = reader.Read<float>(), z = reader.Read<float>();
        reader.Then([=] { ship->_pPositionSync({x, 0, z}); });
    }
    if (Includes(int(CANNON_BALL_BIRTH))) {
        std::vector<CannonBallBirth> births;
        // The 8 is the size of one birth in bytes, two int32_t. It has to grow if a birth gets
        // another field.
        for (int left = reader.ReadCount(8); left > 0; --left) {
            const int index = reader.Read<int32_t>();
            births.push_back({index, reader.Read<int32_t>()});
        }
        // The births have been read even if there is no visual to fire them.
        if (visual) reader.Then([=] { visual->HandleCannonBirthData(births); });
    }
    take(SKULL_TIME, ship, amount, [=](float value) { ship->_pSkullTimeSync(value); });
    take(COINS, ship, number, [=](int value) { ship->_pCoinSync(value); });
    ability(SPLINTER_SHOT_ID, number, [=](int target) { visual->OnSplinterShotRequest(target); });
    event(ENGAGED_DRAGONS_BREATH, visual, [=] { visual->OnEngagedDragonsBreath(); });
    ability(BADEMEDICINE_SHOT_ID, number,
            [=](int target) { visual->OnAbilityCannonShotRequest(target, eAbility::BAD_MEDICINE); });
    ability(BURNEM_SHOT_ID, number, [=](int target) { visual->OnAbilityCannonShotRequest(target, eAbility::BURN_EM); });
    ability(BLUNDERBUSS_SHOT_ID, number, [=](int target) { visual->OnAbilityBlunderBussFire(target); });
    take(FLAGS_CAPTURED, ship, number, [=](int value) { ship->_pFlagSync(value); });
    event(SCREAMED, visual, [=] { visual->OnSirenScream(); });
    ability(METEOR_CALL, number, [=](int target) { visual->OnMetorCallRequest(target); });
    // Goes by take, not by ability, so CanBeUsedAgain doesn't hold back a change of target. The
    // same holds for WEIGH_ANCHOR_TARGET_ID.
    take(LIFESTEAL_TARGET_ID, visual, number, [=](int target) { visual->OnLifeStealTargetChange(target); });
    ability(SPAWN_TURRET, false, [=](bool value) { visual->SpawnTurret(value); });
    take(CAPTURE_SYNC, ship, number, [=](int value) { ship->_pCaptureSync(value); });
    take(HOPPER_POS, ship, Vec3(), [=](Vec3 value) { ship->_pHopperPosSync(value); });
    take(HOPPER_FLAGS, hopperData, number, [=](int value) { hopperData->_pFlagsIslandHopper(value); });
    take(HOPPER_FLAGS_BASE, hopperData, number, [=](int value) { hopperData->_pFlagsBase(value); });
    event(HOPPER_JUMP, hopperVisual, [=] { hopperVisual->OnJumped(); });
    event(HOPPER_MELEE, hopperVisual, [=] { hopperVisual->OnMelee(); });
    take(CHESTS, ship, number, [=](int value) { ship->_pChestsSync(value); });
    if (Includes(int(INPUT))) {
        const float x = reader.Read<float>(), y = reader.Read<float>();
        reader.Then([=] { ship->_pInputSync({x, y}); });
    }
    take(WEIGH_ANCHOR_TARGET_ID, visual, number, [=](int target) { visual->OnWeighAnchorTargetSet(target); });
    take(POWERUPS, ship, std::string(), [=](const std::string& levels) { ship->_pPowerUpSync(levels); });
}
