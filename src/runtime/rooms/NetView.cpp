/*
 * Ties scene objects to the room by number. A view asks the current room who owns it and sends its
 * calls and requests through the RoomClient. Incoming numbers are resolved by a register shared by
 * all views, which is filled by Enter and, when a number is missing, by a search of the scene. The
 * register is emptied when scenes change.
 */
#include "runtime/rooms/NetView.h"

#include <unordered_map>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/RoomClient.h"

DESCRIBE(NetView, Component, _id)

// ---- owners ----

int NetView::OwnerNumber() const {
    const auto& room = RoomClient::Get().room;
    return room ? room->OwnerOf(_id) : -1;
}

NetPlayerPtr NetView::Owner() const { return Rooms::FindPlayer(OwnerNumber()); }

bool NetView::IsMine() const {
    const auto& room = RoomClient::Get().room;
    if (!room) return _isMineOutside;
    // Numbers outside 1 to LastRoomObject are not shared with the room, so every machine treats
    // such a view as its own.
    return _id <= 0 || _id > LastRoomObject || room->OwnerOf(_id) == room->own;
}

void NetView::GiveTo(const NetPlayerPtr& player) {
    if (player) RoomClient::Get().GiveOwner(*this, player->Number());
}

void NetView::AskOwnership() {
    RoomClient& client = RoomClient::Get();
    if (client.room && client.room->CanSendFor(_id))
        client.Send(ToService::AskOwner{client.room->scene, uint16_t(_id)});
}

void NetView::Subscribe(ViewSubscriber& subscriber) { _subscribers.emplace_back(subscriber); }
void NetView::Unsubscribe(ViewSubscriber& subscriber) {
    // Also drops references whose subscriber is gone.
    std::erase_if(_subscribers, [&](const auto& s) { return !s || s == &subscriber; });
}

// ---- calls ----

void NetView::SendCall(const std::string& name, CallTarget target, bool isReliable,
                       const std::vector<Value>& arguments) {
    RoomClient::Get().Call(*this, name, target, isReliable, arguments);
}

void NetView::ClearBufferedCalls() {
    RoomClient& client = RoomClient::Get();
    if (Rooms::IsHost() && client.room->CanSendFor(_id))
        client.Send(ToService::ClearCalls{client.room->scene, uint16_t(_id)});
}

void NetView::CleanUp() { _isCleanedUp = true; }

// ---- all views ----

namespace {

struct Register {
    std::unordered_map<int, Ref<NetView>> views;
    int64_t searchedAt = -1;  // frame
};

Register& Get() {
    // Never deleted, so it can still be used while other statics are being destroyed.
    static Register& views = *new Register();
    return views;
}

// Scenes share their numbers.
const int forgetting = (Scenes::OnChanged.Add([] { Get() = {}; }), 0);

}  // namespace

std::vector<NetView*> NetViews::All() { return SceneObject::FindAll<NetView>(true); }

void NetViews::Enter(NetView& view) { Get().views[view._id] = view; }

void NetViews::Search() {
    // Searching the scene is costly, so it happens once a frame: after a miss in frame 120, a
    // second miss in frame 120 returns here.
    if (std::exchange(Get().searchedAt, Time::Frame()) == Time::Frame()) return;
    for (NetView* view : All()) {
        Ref<NetView>& known = Get().views[view->_id];
        // A live view keeps its number; a second one with the same number is passed over.
        if (!known || known->IsDoomed()) known = view;
    }
}

NetView* NetViews::Find(int id) {
    const auto find = [id]() -> NetView* {
        const auto found = Get().views.find(id);
        if (found == Get().views.end()) return nullptr;
        NetView* view = found->second.Get();
        // A cleaned-up view is hidden but stays registered, so that no other view takes over its
        // number. Dead entries are erased, and the search may then fill the gap.
        if (view && !view->IsDoomed()) return view->_isCleanedUp ? nullptr : view;
        Get().views.erase(found);
        return nullptr;
    };
    if (NetView* view = find()) return view;
    Search();
    return find();
}
