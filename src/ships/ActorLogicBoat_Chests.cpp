// Chests in the hold, and what the match lets a ship carry.
#include "actors/MatchDisplay.h"
#include "engine/core/CollectionExtensions.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/UserData.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Random.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "ships/pickups/PickupBoat.h"
#include "weather/ControllerBattleArea.h"

int ActorLogicBoat::_pNumChests() const {
    // The list is complete on the owner's machine alone. With 3 chests of islands and 2 dummies in
    // the hold, another machine has at most the 3 in its list, so it answers with the synced
    // number.
    if (_pIsLocalActor()) return int(_chests.size());
    return _actorMsgsBoat ? _actorMsgsBoat->_pChestsSync() : 0;
}

// The others hear of its end before they hear that its hold is empty.
int ActorLogicBoat::_pNumChestsLost() const { return _pIsLocalActor() ? _numChestsLost : _pNumChests(); }

void ActorLogicBoat::BankChest(PickupBase& chest) {
    const bool isChest = chest._pType() == ePickupType::CHEST_ISLAND || chest._pType() == ePickupType::CHEST_SEA;
    // A chest that is told twice is kept once, or it would be counted and sold double.
    if (!isChest || CollectionExtensions::Contains(_chests, Ref<PickupBase>(chest))) return;
    // The others know the chests of islands, too, in case the ship is theirs one day. The rest is only counted.
    if (!_pIsLocalActor() && !chest._pController()) return chest._pPersist(false);
    _chests.emplace_back(chest);
    if (!_pIsLocalActor()) return;
    OnChestsBanked();
    // Must come after the chest was added, since DropChests throws out what is in the list.
    if (_pIsDead()) DropChests();  // it came while the ship went down
}

void ActorLogicBoat::LoseChest(const PickupBase& chest) {
    ActorLogicIslandHopper* const pirate = _actorVisBoat ? _actorVisBoat->_pActorHopper() : nullptr;
    // The pirate is asked separately, as the chest may be in his hands and not in the hold.
    if (pirate && pirate->_pPickupChest() == &chest) pirate->LoseChest();
    // Nothing is shown or told when the chest wasn't in the hold.
    if (std::erase(_chests, &chest) && _pIsLocalActor()) OnChestsGone();
}

void ActorLogicBoat::PickupDummyChests(int quantity) {
    if (!_dummyChestPickup || !_pIsLocalActor() || quantity <= 0) return;
    for (int i = 0; i < quantity; ++i) {
        PickupBase* const chest = ControllerPickupsInArea::TakeFromPool(ePooledTypeLocal::LOCAL_CHEST_SEA);
        // An empty pool ends it early: if 5 are wanted and 3 are there, the hold grows by 3.
        if (!chest) break;
        chest->Object().SetActive(false);
        _chests.emplace_back(chest);
    }
    // Once for all of them, so the others hear the final number and not every step to it.
    OnChestsBanked();
}

void ActorLogicBoat::OnChestsBanked() {
    if (_actorVisBoat) _actorVisBoat->OnBankedChest();
    // Sends the number as it is now, so callers must change the list first.
    if (_actorMsgsBoat) _actorMsgsBoat->_pChestsSync(_pNumChests());
}
void ActorLogicBoat::OnChestsGone() {
    if (_actorVisBoat) _actorVisBoat->_OnBoatChestNumberChange(_pNumChests());
    if (_actorMsgsBoat) _actorMsgsBoat->_pChestsSync(_pNumChests());
}

// ---- selling: the more chests are in the hold, the more each is worth ----

std::vector<Reward> ActorLogicBoat::CashInChest() {
    // The reward is reckoned before the chest leaves, because the number in the hold is the
    // multiplier. Four chests sold one by one are awarded with 4, 3, 2 and 1.
    const std::vector<Reward> rewards = RewardFor(1, _pNumChests());
    ReturnChest();
    return rewards;
}
std::vector<Reward> ActorLogicBoat::CashInChests() {
    const std::vector<Reward> rewards = RewardFor(_pNumChests(), 1);
    ReturnChests();
    return rewards;
}

std::vector<Reward> ActorLogicBoat::RewardFor(int chests, int multiplier) const {
    // No reward doesn't mean no sale: the callers take the chests out of the hold all the same, as
    // for bots.
    if (_pNumChests() <= 0 || !_pIsPlayer() || _assignedToBotUser || !SeaMatch::_pGamePlayActive()) return {};
    return SeaMatch::Get()->AwardIslandChests(chests, multiplier);
}

void ActorLogicBoat::ReturnChest() {
    if (!_pIsLocalActor() || _chests.empty()) return;
    // A reference of its own, since pop_back destroys the one in the list.
    const Ref<PickupBase> chest = _chests.back();
    _chests.pop_back();
    if (chest) GiveBack(*chest);
    OnChestsGone();
}

void ActorLogicBoat::ReturnChests() {
    // Emptied before the loop, so a LoseChest that comes in meanwhile finds nothing to remove and
    // the change is told once. Other machines empty their lists here, too, but give nothing back.
    const auto chests = std::exchange(_chests, {});
    if (!_pIsLocalActor() || chests.empty()) return;
    for (const Ref<PickupBase>& chest : chests)
        if (chest) GiveBack(*chest);
    OnChestsGone();
}

void ActorLogicBoat::GiveBack(PickupBase& chest) {
    const Ref<ControllerPickupsInArea> island = chest._pController();
    if (!island) chest.Return();
    else if (const auto& match = SeaMatch::Get())
        match->MessageSend_GameManagersOther_ResetChest(island->_pIdController());
    else island->ResetChestPickup();
}

// ---- into the sea, where others can take them ----

void ActorLogicBoat::DropChests() {
    const auto chests = std::exchange(_chests, {});
    // Noted on every machine and also for an empty hold, so that the number of an earlier sinking
    // doesn't linger.
    _numChestsLost = int(chests.size());
    if (!_pIsLocalActor() || chests.empty()) return;
    int left = ControllerPickupsInArea::MOST_FREE_CHESTS;  // who told of more could lose his line
    for (const Ref<PickupBase>& chest : chests) {
        if (!chest) continue;
        // Chests of islands are dropped without using up the limit, because the count is not
        // touched for them. Were the limit 2, a hold with one of an island and three free ones
        // would drop three and send the last to the pool.
        if (chest->_pController() || left-- > 0) Drop(*chest, PlaceForChest());
        else chest->Return();
    }
    OnChestsGone();
}

void ActorLogicBoat::Drop(PickupBase& chest, Vec3 place) {
    const Ref<ControllerPickupsInArea> island = chest._pController();
    // What travels is the place and the id of the island, -1 for none, not the chest itself.
    if (const auto& match = SeaMatch::Get())
        match->MessageSend_GameManagersOther_PlaceSeaChest(island ? island->_pIdController() : -1, place);
    else if (island) island->PlaceSeaChest(place);
    // The free chest itself goes back to the pool; what lies in the sea is placed by the message.
    if (!island) chest.Return();
}

Vec3 ActorLogicBoat::PlaceForChest() const {
    const auto around = [](float most) { return Vec3{Random::Float(-most, most), 0, Random::Float(-most, most)}; };
    const Vec3 offset = around(8);
    Vec3 place = _pPosition() + offset;
    // On land, the opposite side of the ship is tried first, as a coast is often on one side only.
    if (CheckPositionForLandCollision(place, 5)) place = _pPosition() - offset;
    // Then come random places in ever smaller squares, down to 0, which is the ship's own place
    // and is taken whatever lies there.
    for (float most = 7.5f; most >= 0 && CheckPositionForLandCollision(place, 5); most -= 0.5f)
        place = _pPosition() + around(most);

    const float radius = ControllerBattleArea::_pRadiusCurrent();
    // The battle area, a circle about the origin, has the last word. With a radius of 100 the
    // place (120, 0, 160), 200 away, becomes (60, 0, 80).
    return place.Length() > radius ? place.Normalised() * radius : place;
}

bool ActorLogicBoat::CheckPositionForLandCollision(Vec3 position, float offsetHeight) {
    using namespace GlobalDefines;
    static constexpr uint32_t LAND = 1 << LAYER_DEFAULT | 1 << LAYER_ISLAND | 1 << LAYER_GROUND;
    // From 5 above the sea the ray of 9.8 reaches 4.8 below it, so shallow ground counts as land,
    // too.
    return bool(Physics::Ray(position + Vec3::Up() * offsetHeight, -Vec3::Up(), 9.8f, LAND, Triggers::Count));
}

// ---- flag, skull and curse ----

void ActorLogicBoat::TakeFlag(const Ref<SeaCtfFlagObj>& flag) {
    if (_pIsPlayer()) {
        if (SeaMatch::_pObjective() == eObjective::SKULL)
            MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_SKULL_3.TITLE",
                                                            "IN_GAME_MESSAGING.EVENT_SKULL_3.SUBTITLE");
        SoundFacade::PlayOneShotSFX("GAME_PICKUP_GENERIC", _pPosition());
    }
    _actorDataBoat->SetFlagBoat(eBoatFlags::HAS_CTF_FLAG, true);
    // This one drives UpdateCarriedFlag on the ship's own machine, while the flag above is for the
    // others; ReleaseFlag must clear both.
    _hasFlag = true;
    _opponentFlag = flag;
}

void ActorLogicBoat::ReleaseFlag(bool playSound) {
    if (playSound && _pIsPlayer()) SoundFacade::PlayOneShotSFX("GAME_PICKUP_MISS", _pPosition());
    _actorDataBoat->SetFlagBoat(eBoatFlags::HAS_CTF_FLAG, false);
    _hasFlag = false;
    _opponentFlag = nullptr;
}

void ActorLogicBoat::TurnToZombie() {
    _actorDataBoat->SetFlagBoat(eBoatFlags::IS_ZOMBIE, true);
    // A ship without a user becomes a zombie by its flag alone, as there is no team to change.
    if (UserData* const user = _actorDataBoat->_pUserData()) user->SetTeam(0);
}
