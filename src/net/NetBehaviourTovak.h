// Base of everything that the machines of a room have in common.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/rooms/NetView.h"
#include "runtime/rooms/RoomComponent.h"

class MsgData;

// Hears what happens to the connection and in the room, and reaches its counterparts through the object's network view.
// Calls that are sent are named MessageSend_<to whom>_<what>, those that come MessageReceive_<from whom>_<what>.
class NetBehaviourTovak : public RoomComponent {
    DESCRIBED(NetBehaviourTovak)
public:
    NetView* _pNetView() const;  // none: nothing is sent
    int _pIdNetwork() const;     // of the view; -1 for a game that is played alone

    // By the host: later joiners no longer get what was kept for them.
    void ClearBufferedMessages();

    // A message in bytes. Sent to the host by the host it arrives at once.
    void MessageSend_CustomMessage(MsgData& message, CallTarget target, bool reliable);
    virtual void MessageReceive_CustomMessage(int hashId, const std::vector<uint8_t>& data);

private:
    mutable Ref<NetView> _view;
};
