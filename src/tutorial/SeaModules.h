// What is said at sea, when it happens for the first time.
#pragma once

#include "tutorial/ModularFTUEBase.h"

enum class eGameModes;
enum class eGameTypes;

// A lesson for which the player has to be at sea or ashore. Whoever leaves before it has begun hears it another time.
class SeaModule : public ModularFTUEBase {
public:
    void Update() override;

protected:
    using ModularFTUEBase::ModularFTUEBase;
};

// A few words when somebody asks for them.
class RemarkModule : public SeaModule {
public:
    RemarkModule(eModule id, const char* key, float after = 0);  // seconds
};

// About what he sees right now: if nobody has an ear for it soon, another time will do.
class SightModule : public SeaModule {
public:
    SightModule(eModule id, const char* key);
};

// A welcome, some seconds after the start of such a match.
class WelcomeModule : public ModularFTUEBase {
public:
    WelcomeModule(eModule id, const char* key, float delay, eGameModes mode, eGameTypes type);
    bool CheckTrigger() override;

private:
    eGameModes _mode;
    eGameTypes _type;
};

// How to go ashore.
class ModFtueFsDockChestIsland : public SeaModule {
public:
    ModFtueFsDockChestIsland();
    void Update() override;
    bool CheckTrigger() override;
};

// The way back from there, with a chest.
class ModFtueFsChestIslandCollect : public SeaModule {
public:
    ModFtueFsChestIslandCollect();
};

// Another ship comes near one that has chests.
class ModFtueFsEnemy : public SightModule {
public:
    ModFtueFsEnemy() : SightModule(eModule::MODFTUE_FREESAIL_ATTACKED, "FTUE_MSG_06FS") {}
    bool CheckTrigger() override;

private:
    float _timer = 0;  // seconds since the last look
};

// At home, once all about the free sea is learnt.
class ModFtueFsFinal : public ModularFTUEBase {
public:
    ModFtueFsFinal();
    bool CheckTrigger() override;
};
