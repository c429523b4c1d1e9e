/*
 * Gives networked components their way to send and receive through the object's NetView, which is
 * looked up at first use and then kept. A custom message is serialised if it has no bytes yet and
 * goes out with its hash id, by which a derived class recognises it on arrival.
 */
#include "net/NetBehaviourTovak.h"

#include "net/MsgData.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(NetBehaviourTovak, RoomComponent, MessageReceive_CustomMessage)

NetView* NetBehaviourTovak::_pNetView() const {
    if (!_view) _view = Object().Get<NetView>();
    return _view.Get();
}

int NetBehaviourTovak::_pIdNetwork() const {
    return NetworkConnectionManager::_pProjectHasMpSupport() && _pNetView() ? _pNetView()->Id() : -1;
}

void NetBehaviourTovak::ClearBufferedMessages() {
    if (NetworkConnectionManager::_pIsMaster() && _pNetView()) _pNetView()->ClearBufferedCalls();
}

void NetBehaviourTovak::MessageSend_CustomMessage(MsgData& message, CallTarget target, bool reliable) {
    if (!_pNetView()) return;
    // Bytes once made are sent again as they are; fields changed since then need a new
    // SerialiseToByteArray first.
    if (message._pBinaryData().empty()) message.SerialiseToByteArray();
    const std::vector<uint8_t>& data = message._pBinaryData();
    const bool isForNobody = target == CallTarget::OTHERS && Rooms::IsOffline();
    if (data.empty() || isForNobody) return;
    // The host's handler runs inside this call, before the sender goes on.
    if (target == CallTarget::HOST && NetworkConnectionManager::_pIsMaster())
        return MessageReceive_CustomMessage(message._pHashId(), data);
    _pNetView()->Call("MessageReceive_CustomMessage", target, reliable, message._pHashId(), data);
}

void NetBehaviourTovak::MessageReceive_CustomMessage(int hashId, const std::vector<uint8_t>&) {
    Log::Warning("Message unhandled: " + std::to_string(hashId), this);
}
