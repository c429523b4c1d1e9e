// Ships at a machine that isn't the host, and becomes it when the host leaves. He is number 1 and written by hand.
#include "../runtime/rooms/PartyLink.h"
#include "TestSea.h"
#include "net/MsgData.h"
#include "net/pools/PoolHook.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Resources.h"
#include "runtime/rooms/RoomClient.h"
#include "ships/ActorMessagesBoat.h"

namespace {

// Plays the host by hand: the party carries what he says, and the sea holds this machine's own
// game as his guest. Each test has him hand out a ship and then leave, or give it away, and checks
// what this machine makes of it.
class GuestTest : public testing::Test {
protected:
    static constexpr int HostLine = 2, Roster = 50, Ship = 300;  // the last two: views

    // The link maker has to be in place before connecting, and the host joins first so that the
    // room is his. The short runs let each answer arrive before the next request.
    void Enter() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        party.Join(HostLine);
        Rooms::Connect();
        TestSea::Run(0.1f);
        Rooms::JoinRoom("Cove");
        TestSea::Run(0.1f);
    }
    static uint16_t Scene() { return RoomClient::Get().room->scene; }
    // Sends a call in the host's name and runs on until it has arrived and taken effect, so
    // callers can check at once.
    void Tell(int view, const std::string& name, std::vector<Value> arguments) {
        party.Say(HostLine,
                  ToService::Call{Scene(), uint16_t(view), uint8_t(CallTarget::OTHERS), name, std::move(arguments)});
        sea.Run(0.14f);
    }
    // The ship has to exist before the assignment can name it. Its view number is also its actor
    // id, which is how it is found afterwards.
    ActorLogicBoat& GiveShipTo(int user) {
        party.Say(HostLine, ToService::Make{.scene = Scene(), .view = Ship, .path = "Ships/Ship01"});
        sea.Run(0.1f);
        Tell(Roster, "MessageReceive_Master_BoatAssigment", {user, Ship, 0});
        return *ActorDataBoat::FindActorLogicBoat(Ship);
    }
    ActorLogicBoat& MakeBot() {
        const int bot = -10;
        const std::string crew = "Crew04_DocScurvy";
        Tell(Roster, "MessageReceive_Master_BotCreated",
             {bot, std::string("Bones"), std::string("Ship01_Huntmaster"), crew, crew});
        return GiveShipTo(bot);
    }

    // Has to stand before the sea, whose constructor runs Enter() and so already needs the party.
    RoomParty party{RoomLimits::None()};
    TestSea sea{"NONE", TestSea::Ships::REAL, [this] { Enter(); }};
};

TEST_F(GuestTest, ABotSailsOnWithoutItsHostAndWithoutWhatOnlyHeCouldEnd) {
    ActorLogicBoat& ship = MakeBot();
    ship._pKnockbackPos({0, 0, -60});  // by a hit of long ago
    for (int i = 0; i < 10; ++i) {
        MessageWriter writer;
        // The mask tells which values follow, and they have to be written in the order of its
        // bits: basic flags, ship flags, speed, then the two numbers of the position.
        writer.Write(int32_t(1 << 0 | 1 << int(eSyncDataBoat::DATA_FLAGS) | 1 << int(eSyncDataBoat::SPEED) |
                             1 << int(eSyncDataBoat::POSITION)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
        writer.Write(int32_t(eBoatFlags::ROCKING_OUT));
        for (const float number : {7.f, 10.f, float(i)}) writer.Write(number);
        Tell(Ship, "MessageReceive_CustomMessage", {1205864285, writer.Take()});
    }
    EXPECT_TRUE(ship._pIsLockedInPlace());
    const Vec3 place = ship._pPosition();
    party.Say(HostLine, ToService::Leave{});
    sea.Run(0.1f);
    ASSERT_TRUE(ship._pIsLocalActor());
    EXPECT_TRUE(ship._pIsAlive());
    EXPECT_TRUE(ship._pIsLockedInPlace()) << "it dances on for a while";
    // Were the old throw target still obeyed, the ship would now be on its way to z = -60.
    EXPECT_LT(Distance(ship._pPosition(), place), 1);
    // The host never said that the dance was over, so the new owner has to end it himself.
    sea.Run(2.5f);
    EXPECT_FALSE(ship._pIsLockedInPlace());
    EXPECT_GT(ship._pSpeed(), 1) << "and is under way again";
}

TEST_F(GuestTest, OnTheFreeSeaABotThatSankWithItsHostComesBack) {
    ActorLogicBoat& ship = MakeBot();
    sea.Rules().LastForEver();
    ship.SetRespawnTime(1);
    Tell(Ship, "MessageReceive_LocalInstance_OnDeath", {-1});
    // Far longer than the one second set for the return, yet the ship stays down, because bringing
    // it back is the owner's task.
    sea.Run(8);  // nobody has missed him yet
    party.Say(HostLine, ToService::Leave{});
    sea.Run(0.1f);
    ASSERT_TRUE(ship._pIsLocalActor());
    ASSERT_FALSE(ship._pIsAlive());
    sea.Run(8);
    EXPECT_TRUE(ship._pIsAlive());
    EXPECT_FALSE(ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::SINKING));
}

TEST_F(GuestTest, APlayerHearsTheOwnHullAlsoOnceTheHostHasHandedTheShipOver) {
    Clone(Resources::Load<SceneObject>("SoundFacade"));
    sea.Run(0.1f);
    const auto hearsTheHull = [] {
        const auto source = SoundFacade::_pInstance()->GetPlayingAudioSourceByClipName("GAME_AMBIENCE_HULL");
        return source && source->IsPlaying();
    };
    // Number 2 is the player at this machine. The hull is heard as soon as the ship is assigned,
    // while the host still owns it.
    GiveShipTo(2);
    EXPECT_TRUE(hearsTheHull());
    party.Say(HostLine, ToService::GiveOwner{Scene(), Ship, 2});
    sea.Run(0.2f);
    EXPECT_TRUE(hearsTheHull());
}

TEST_F(GuestTest, ABotThatLeavesWhileItDivesIsHeardNoMore) {
    Clone(Resources::Load<SceneObject>("SoundFacade"));
    ActorLogicBoat& ship = MakeBot();
    // Set by hand because no message from the host has brought these flags here.
    for (const eFlagsActorBase flag : {eFlagsActorBase::IN_USE, eFlagsActorBase::IS_ALIVE})
        ship._pActorDataBoat()->SetFlag(flag, true);
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    sea.Run(0.1f);
    const auto dive = SoundFacade::_pInstance()->GetPlayingAudioSourceByClipName("GAME_ABILITY_DIVE_LOOP");
    ASSERT_TRUE(dive);
    PoolHook(Ship, "Hook", ship.Object(), SceneObject::Create("Pool"), true);
    // The source may be gone or merely stopped, and either counts as silence. The assertion above
    // made sure that it was playing before.
    EXPECT_FALSE(dive && dive->IsPlaying());
}

}  // namespace
