// Makes a scene object the same one on all machines of a room.
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/rooms/NetPlayer.h"
#include "runtime/rooms/RoomMessages.h"

class ViewSubscriber;

// Stands on the object's root. Its number is the same on every machine: 1 to 49 on objects that survive changes of
// scene, 50 to 299 in scenes, 300 to 1000 for objects made while the room runs.
class NetView : public Component {
    DESCRIBED(NetView)
public:
    int Id() const { return _id; }
    bool BelongsToRoom() const { return _id > 0; }

    // Whose client acts for the object. It can change with every message, so ask each time. Outside a room there is no
    // owner; IsMine keeps the answer it had there, and is true before the first room.
    NetPlayerPtr Owner() const;
    int OwnerNumber() const;  // -1: none
    bool IsMine() const;

    // Runs the operation of that name on this object's counterparts: on the first component that describes it. Which
    // calls exist, with which arguments, stands in the game's call table. Enumerations arrive as int32_t.
    template <class... Arguments>
    void Call(const std::string& name, CallTarget target, bool isReliable, const Arguments&... arguments) {
        SendCall(name, target, isReliable, {Travelling(arguments)...});
    }
    void ClearBufferedCalls();  // host only: later joiners no longer get this view's calls

    // By the owner or the host; in force here at once, elsewhere in the room's order.
    void GiveTo(const NetPlayerPtr& player);
    // Everybody hears of it; the owner answers with GiveTo, or not at all.
    void AskOwnership();
    // The component implements ViewSubscriber.
    void Subscribe(ViewSubscriber& subscriber);
    void Unsubscribe(ViewSubscriber& subscriber);

    void CleanUp();  // stops receiving for good; the object stays

private:
    friend class NetViews;
    friend class RoomClient;

    template <class T>
    static Value Travelling(const T& argument) {
        if constexpr (std::is_enum_v<T>) return Value(int32_t(argument));
        else return Value(argument);
    }
    void SendCall(const std::string& name, CallTarget target, bool isReliable, const std::vector<Value>& arguments);

    int _id = 0;  // authored
    bool _isCleanedUp = false;
    bool _isMineOutside = true;
    std::vector<Ref<ViewSubscriber>> _subscribers;
};

// All views of the game by number.
class NetViews {
public:
    static NetView* Find(int id);
    static std::vector<NetView*> All();
    static void Enter(NetView& view);

private:
    static void Search();
};
