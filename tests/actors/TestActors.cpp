/*
 * Moves a simple raft on its owner's machine and shows it on the others, and writes the blueprints
 * and templates from which the tests make it. On the owner's side the logic drifts and turns the
 * raft, and the messages part registers what has to be told. The sync message writes only the
 * registered parts and reads them back in the same order. The values read go to the visual part,
 * which glides after them, or straight to the actor.
 */
#include "TestActors.h"

#include "actors/MovementSystemBase.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ActorLogicRaft, ActorLogicProject, drift, turn)
DESCRIBE(ActorVisualRaft, ActorVisualProject)
DESCRIBE(ActorMessagesRaft, ActorMessagesProject)

void ActorLogicRaft::EachFrame() {
    ActorLogicProject::EachFrame();
    if (!_pShouldUpdateLogic() || !_pIsAlive()) return;
    // By the time of the frame: a drift of 5 moves it 0.1 in 0.02 s, and not at all while the
    // clock stands still.
    _pPosition(_pPosition() + drift * Time::Delta());
    transform().Turn(Vec3::Up(), turn * Time::Delta());
}
void ActorLogicRaft::RespawnActor() {
    ActorLogicProject::RespawnActor();
    _pIsAlive(true);
    // Goes through the setter below, so the full health is registered for the others too.
    _pHealth(_pHealthMax());
}
void ActorLogicRaft::_pHealth(float value) {
    ActorLogicProject::_pHealth(value);
    // A raft made from the plain template has no messages part, so the pointer may be null. The
    // false means that health can wait for the schedule.
    if (_actorMsgs) _actorMsgs->RegisterSyncableDataChange(ActorMessagesRaft::HEALTH, false);
}

void ActorVisualRaft::OnDeath(bool quiet, int damageType, int killerId) {
    ActorVisualProject::OnDeath(quiet, damageType, killerId);
    ++deaths;
}
void ActorVisualRaft::SeenAt(Vec3 position) {
    // The first sighting has no place before it to measure a step from, so the raft is put there
    // at once. Later ones only add to the history. `_place` is overwritten last, because the step
    // is measured from its old value.
    if (std::exchange(_isSeen, true)) _history.AddHistory(position - _place);
    else _pPosition(position);
    _place = position;
}
void ActorVisualRaft::EachFrame() {
    ActorVisualProject::EachFrame();
    if (_pIsLocalActor() || !_isSeen) return;
    // Aims one average step beyond the last place told, so that the raft keeps moving until the
    // next message. With steps of 1 every 0.2 s and no boost, it covers that 1 at a speed of 5 in
    // just those 0.2 s.
    const Vec3 goal = _place + _history._pAverageDeltaPos();
    _pPosition(MoveTowards(_pPosition(), goal, _history._pAverageSpeed() * Time::Delta()));
    // At most 90 degrees a second, 1.8 in a frame of 0.02 s.
    transform().SetYaw(MoveTowardsAngle(transform().Yaw(), _yaw, 90 * Time::Delta()));
}

void ActorMessagesRaft::EachFrame() {
    // Registered anew in each frame, moved or not, and before the base class runs, so that it
    // finds them in this same frame. The true lets them go with the urgent messages as well.
    RegisterSyncableDataChange(POSITION, true);
    RegisterSyncableDataChange(YAW, true);
    ActorMessagesProject::EachFrame();
}
std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesRaft::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataRaft>(*this);
}

void MsgData_ActorSyncDataRaft::OnSerialiseToByteArray(MessageWriter& writer) {
    // The bytes carry no names, only the mask says what is there. Order and types must match those
    // in OnDeSerialiseFromByteArray.
    MsgData_ActorSyncDataProject::OnSerialiseToByteArray(writer);
    if (Includes(ActorMessagesRaft::POSITION)) writer.Write(Actor()._pPosition());
    if (Includes(ActorMessagesRaft::YAW)) writer.Write(Actor().transform().Yaw());
    if (Includes(ActorMessagesRaft::HEALTH)) writer.Write(Actor()._pHealth());
    if (Includes(ActorMessagesRaft::FLAG)) writer.Write(_raft->flag);
}
void MsgData_ActorSyncDataRaft::OnDeSerialiseFromByteArray(MessageReader& reader) {
    MsgData_ActorSyncDataProject::OnDeSerialiseFromByteArray(reader);
    // The value is read at once, when the lambda is made, and only its use is put off. Reading
    // inside the lambda would leave the bytes in place for the parts that follow. Because nothing
    // is applied on the way, a message that proves broken near its end changes nothing.
    if (Includes(ActorMessagesRaft::POSITION))
        reader.Then([this, position = reader.Read<Vec3>()] { Visual().SeenAt(position); });
    if (Includes(ActorMessagesRaft::YAW)) reader.Then([this, yaw = reader.Read<float>()] { Visual().SeenTurned(yaw); });
    if (Includes(ActorMessagesRaft::HEALTH))
        reader.Then([this, health = reader.Read<float>()] { Actor()._pHealth(health); });
    if (Includes(ActorMessagesRaft::FLAG))
        reader.Then([this, flag = reader.Read<std::string>()] { _raft->flag = flag; });
}

// `blueprints` holds further entries for the list, separated by commas but without one in front.
// If it is empty, no comma is written, which keeps the JSON valid.
void WriteRafts(const TestAssets& assets, const std::string& blueprints) {
    assets.Write("data/BlueprintManager.json",
                 std::string(R"({"BlueprintManager": {"_blueprintList": {"_listInternal": [
        {"_name": "Raft", "_properties": [
            {"_name": "Health", "_objectMemberName": "_healthMaxBase", "_valueType": "Float", "_valuesFloat": [100]},
            {"_name": "Speed", "_objectMemberName": "_speedMoveMax", "_valueType": "Float", "_valuesFloat": [10]},
            {"_name": "Moves", "_objectMemberName": "_moveSystType", "_valueType": "String",
             "_valuesString": ["MovementSystemProject"]}]},
        {"_name": "Rock", "_properties": []})") +
                     (blueprints.empty() ? "" : "," + blueprints) + "]}}}");
    // Left open on purpose: the first template closes the braces at once, the second adds
    // `_networkedActor` before it does.
    const std::string parts = R"({"_blueprintName": "Raft", "_initialisationType": "AT_CREATION", "_timeDeath": 2)";
    assets.Write("templates/Raft.json", R"({"name": "Raft", "components": [ {"ActorDataProject": )" + parts +
                                            R"(}}, {"ActorLogicRaft": {}}, {"ActorVisualRaft": {}}]})");
    assets.Write("templates/NetRaft.json",
                 R"({"name": "NetRaft", "components": [{"NetView": {}}, {"ActorDataProject": )" + parts +
                     R"(, "_networkedActor": true}}, {"ActorLogicRaft": {}}, {"ActorVisualRaft": {}},
                     {"ActorMessagesRaft": {}}]})");
}
