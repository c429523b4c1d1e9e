/*
 * Carries a runner's flags, place, yaw and jump in a sync message, behind the project's own part.
 * Includes decides which of them are in it, so writing and reading must ask for the same fields in
 * the same order. Reading takes each value off the message at once but passes what it brings about
 * to reader.Then, where the position comes last.
 */
#include "race/runner/MsgData_ActorSyncDataCharacter.h"

#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "race/runner/ActorVisualCharacter.h"

using enum eSyncDataCharacter;

MsgData_ActorSyncDataCharacter::MsgData_ActorSyncDataCharacter(ActorMessagesCharacter& actorMsgs)
    : MsgData_ActorSyncDataProject(actorMsgs), _actorMsgsCharacter(actorMsgs) {}

// The order of the two halves is the contract between machines.
void MsgData_ActorSyncDataCharacter::OnSerialiseToByteArray(MessageWriter& writer) {
    MsgData_ActorSyncDataProject::OnSerialiseToByteArray(writer);
    const ActorMessagesCharacter& runner = *_actorMsgsCharacter;
    if (Includes(int(DATA_FLAGS))) writer.Write(int32_t(runner._pActorDataCharacter()->_pFlagsCharacter()));
    if (Includes(int(POSITION))) {
        const Vec3 place = runner._pPositionSync();
        writer.Write(place.x);
        writer.Write(place.y);
        writer.Write(place.z);
    }
    if (Includes(int(ROTATION_Y))) writer.Write(runner._pRotationSync());
    // The reader expects a value here, and acts on the jump only if it is true.
    if (Includes(int(JUMP))) writer.Write(true);
}

void MsgData_ActorSyncDataCharacter::OnDeSerialiseFromByteArray(MessageReader& reader) {
    MsgData_ActorSyncDataProject::OnDeSerialiseFromByteArray(reader);
    // The flags are read while the lambda is made, not when it runs, so the next read finds its
    // own field.
    if (Includes(int(DATA_FLAGS)))
        reader.Then([this, flags = reader.Read<int32_t>()] {
            _actorMsgsCharacter->_pActorDataCharacter()->_pFlagsCharacter(flags);
        });
    // Declared out here because it is read in the order of the message but handed on only after
    // yaw and jump.
    Vec3 place;
    if (Includes(int(POSITION))) {
        place.x = reader.Read<float>();
        place.y = reader.Read<float>();
        place.z = reader.Read<float>();
    }
    // Where he goes from that place follows from how he stands and whether he has jumped.
    if (Includes(int(ROTATION_Y)))
        reader.Then([this, yaw = reader.Read<float>()] { _actorMsgsCharacter->_pRotationSync(yaw); });
    // The test of the field stands first: without it a byte that belongs to something else would
    // be read.
    if (Includes(int(JUMP)) && reader.Read<bool>())
        reader.Then([this] { _actorMsgsCharacter->_pActorVisCharacter()->OnJumped(); });
    if (Includes(int(POSITION))) reader.Then([this, place] { _actorMsgsCharacter->_pPositionSync(place); });
}
