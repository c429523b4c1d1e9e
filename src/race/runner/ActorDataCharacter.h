// Values and state of those who run the race, and searches among all of them.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class ActorLogicCharacter;
class ActorVisualCharacter;

enum class eCharacterFlags { JUMP = 1 };

struct ActorCharacterInRange : ActorProjectInRange {
    ActorCharacterInRange() = default;
    ActorCharacterInRange(ActorLogicCharacter* runner, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicCharacter> _actorLogicCharacter;
};

class ActorDataCharacter : public ActorDataProject {
    DESCRIBED(ActorDataCharacter)
public:
    // ---- all of them, also those in their pool ----

    static const std::vector<Ref<ActorLogicCharacter>>& _pListCharacters() { return _actorLogicCharacters._pAll(); }
    static ActorLogicCharacter* FindActorLogicCharacter(int idActor);  // or none
    static ActorLogicCharacter* FindLocalPlayerCharacterLogic();       // who runs, or none
    static ActorVisualCharacter* FindLocalPlayerCharacterVisual();
    // Of two that are equally far the later one.
    static std::optional<ActorCharacterInRange> GetNearestCharacterToPos(Vec3 pos,
                                                                         std::initializer_list<int> exclusions = {});
    static std::vector<ActorCharacterInRange> GetAllCharactersWithinRange(Vec3 pos, float range, bool flatRange,
                                                                          std::initializer_list<int> exclusions = {});

    // ---- flags: bits of eCharacterFlags ----

    bool CheckFlagCharacter(eCharacterFlags flag) const { return _flagsCharacter & int(flag); }
    void SetFlagCharacter(eCharacterFlags flag, bool set);  // and tells the other machines
    void ToggleFlagCharacter(eCharacterFlags flag) { _flagsCharacter ^= int(flag); }
    int _pFlagsCharacter() const { return _flagsCharacter; }
    void _pFlagsCharacter(int value) { _flagsCharacter = value; }
    void ClearFlags() override;

    // ---- values ----

    float _pJumpUpSpeed() const { return _jumpUpSpeed; }
    float _pJumpHeightMin() const { return _jumpHeightMin; }
    float _pJumpHeightMax() const { return _jumpHeightMax; }
    float _pGravityUp() const { return _gravityUp; }
    float _pGravityDown() const { return _gravityDown; }

    void OnCreation() override;
    void OnDestruction() override;

private:
    // Authored. While the button is held he rises at that speed, up to the larger height; a tap takes him to the smaller.
    float _jumpUpSpeed = 0;                        // metres a second
    float _jumpHeightMin = 0, _jumpHeightMax = 0;  // metres
    float _gravityUp = 20, _gravityDown = 26;      // metres a second, each second: he falls faster than he rises

    int _flagsCharacter = 0;
    Ref<ActorLogicCharacter> _actorLogicCharacter;

    static inline ActorRegistry<ActorLogicCharacter, ActorCharacterInRange> _actorLogicCharacters;
};
