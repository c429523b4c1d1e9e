// Components that hear what happens to the connection and in the room.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/rooms/NetPlayer.h"
#include "runtime/rooms/RoomMessages.h"

class NetView;

// The notices come while the component is running, to the oldest object first.
class RoomComponent : public Component {
    DESCRIBED(RoomComponent)
public:
    virtual void OnServiceConnected() {}
    virtual void OnServiceDisconnected(RoomCause /*cause*/) {}
    virtual void OnLobbyJoined() {}
    virtual void OnLobbyLeft() {}
    virtual void OnRoomJoined() {}
    virtual void OnRoomLeft() {}
    virtual void OnRandomJoinFailed(int /*code*/, const std::string& /*message*/) {}
    virtual void OnJoinByNameFailed(int /*code*/, const std::string& /*message*/) {}
    // Other players only.
    virtual void OnUserEntered(const NetPlayerPtr& /*player*/) {}
    virtual void OnUserLeft(const NetPlayerPtr& /*player*/) {}
    // The tables hold the changed keys; none: the key is gone.
    virtual void OnPlayerPropertiesChanged(const NetPlayerPtr& /*player*/, const RoomTable& /*changed*/) {}
    virtual void OnRoomPropertiesChanged(const RoomTable& /*changed*/) {}
    virtual void OnHostSwitched(const NetPlayerPtr& /*player*/) {}
};

// In these notices a player that has left meanwhile is none.

// For components that follow one view: see NetView::Subscribe.
class ViewSubscriber {
public:
    virtual ~ViewSubscriber() = default;
    virtual void OnOwnerChanged(NetView& view, const NetPlayerPtr& owner, const NetPlayerPtr& previous) = 0;
    // Another client acts for the view: its owner, or the host where it has none.
    virtual void OnControllerChanged(NetView& view, const NetPlayerPtr& player) = 0;
};

// For components that follow all views, also while their object is inactive: see Rooms::AddOwnershipListener.
class OwnershipListener {
public:
    virtual ~OwnershipListener() = default;
    virtual void OnOwnershipRequest(NetView& view, const NetPlayerPtr& player) = 0;
    virtual void OnOwnershipTransfered(NetView& view, const NetPlayerPtr& previous) = 0;
    virtual void OnOwnershipTransferFailed(NetView& view, const NetPlayerPtr& player) = 0;
};
