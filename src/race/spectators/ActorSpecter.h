// Who watches the race from within it, where a scene has such: an actor that only this machine knows.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorLogicProject.h"
#include "actors/ActorRegistry.h"
#include "actors/ActorVisualProject.h"

class ActorDataSpecter;
class ActorVisualSpecter;

// Logic part of a spectre. It finds its data and visual parts on its own object, so the three
// belong together there.
class ActorLogicSpecter : public ActorLogicProject {
    DESCRIBED(ActorLogicSpecter)
public:
    ActorDataSpecter* _pActorDataSpecter() const { return _actorDataSpecter.Get(); }
    ActorVisualSpecter* _pActorVisSpecter() const { return _actorVisSpecter.Get(); }

    void InitialiseActor() override;
    void OnCreation() override;

private:
    // Both are filled by OnCreation and unset before it.
    Ref<ActorDataSpecter> _actorDataSpecter;
    Ref<ActorVisualSpecter> _actorVisSpecter;
};

// A search result that keeps the spectre under its own type as well, so that callers need no cast.
struct ActorSpecterInRange : ActorProjectInRange {
    ActorSpecterInRange() = default;
    // One pointer goes both to the base and to the typed field, so the two can't name different
    // actors.
    ActorSpecterInRange(ActorLogicSpecter* specter, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat)
        : ActorProjectInRange(specter, dist, dirFromPosToThis, sideOfBoat), _actorLogicSpecter(specter) {}

    Ref<ActorLogicSpecter> _actorLogicSpecter;
};

// Until it has names, a flag can only be given by a cast; its values are ints, like _flagsSpecter.
enum class eSpecterFlags {};  // none has a name yet

// Data part of a spectre; its static members search the list that all spectres share.
class ActorDataSpecter : public ActorDataProject {
    DESCRIBED(ActorDataSpecter)
public:
    // ---- all of them ----

    static const std::vector<Ref<ActorLogicSpecter>>& _pListSpecters() { return _actorLogicSpecters._pAll(); }
    static ActorLogicSpecter* FindActorLogicSpecter(int idActor) { return _actorLogicSpecters.Find(idActor); }
    static ActorLogicSpecter* FindLocalPlayerSpecter();  // in use, or none
    // Of two that are equally far the later one.
    static std::optional<ActorSpecterInRange> GetNearestSpecterToPos(Vec3 pos,
                                                                     std::initializer_list<int> exclusions = {});
    static std::vector<ActorSpecterInRange> GetAllSpectersWithinRange(Vec3 pos, float range, bool flatRange,
                                                                      std::initializer_list<int> exclusions = {}) {
        return _actorLogicSpecters.FindWithinRange(pos, range, flatRange, exclusions);
    }

    // ---- flags: bits of eSpecterFlags ----

    bool CheckFlagSpecter(eSpecterFlags flag) const { return _flagsSpecter & int(flag); }
    void SetFlagSpecter(eSpecterFlags flag, bool set) { Switch(_flagsSpecter, int(flag), set); }
    // Flips just the bits of the flag: 6 with flag 2 becomes 4, and 6 again the next time.
    void ToggleFlagSpecter(eSpecterFlags flag) { _flagsSpecter ^= int(flag); }
    int _pFlagsSpecter() const { return _flagsSpecter; }
    // Replaces all bits together; what the new value leaves out is cleared.
    void _pFlagsSpecter(int value) { _flagsSpecter = value; }
    // Clears the base's flags too, not just those of the spectre.
    void ClearFlags() override;

    void OnCreation() override;
    void OnDestruction() override;

private:
    // Apart from the base's flags, so the same bit can mean something else there.
    int _flagsSpecter = 0;
    // Kept from OnCreation, so that OnDestruction removes the very entry that was added.
    Ref<ActorLogicSpecter> _actorLogicSpecter;

    // One registry for the whole program, which holds the logic parts and not the data parts.
    static inline ActorRegistry<ActorLogicSpecter, ActorSpecterInRange> _actorLogicSpecters;
};

class ActorVisualSpecter : public ActorVisualProject {
    DESCRIBED(ActorVisualSpecter)
public:
    // While the spectre isn't in use, the base's work for each frame is left out.
    void EachFrame() override {
        if (_pIsInUse()) ActorVisualProject::EachFrame();
    }
};
