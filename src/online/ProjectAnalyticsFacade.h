// Not built yet: what happens in the game is told to nobody.
#pragma once

#include <string>

enum class eArena;
enum class ePowerUp;

namespace ProjectAnalyticsFacade {

inline void OnCrewUnlocked(const std::string& /*internalId*/) {}
inline void OnShipUnlocked(const std::string& /*internalId*/) {}
inline void OnCrewLevelUp(const std::string& /*internalId*/, int /*newLevel*/) {}
inline void OnShipLevelUp(const std::string& /*internalId*/, int /*newLevel*/) {}
inline void OnCrewMemberSet(int /*slot*/, const std::string& /*internalId*/) {}
inline void OnShipSet(const std::string& /*internalId*/) {}
inline void OnArenaChange(eArena /*arena*/, bool /*raise*/) {}
inline void PlayerGainedBrPowerUp(ePowerUp /*type*/, bool /*collected*/) {}
inline void OnTutorialModuleComplete(const std::string& /*module*/) {}

}  // namespace ProjectAnalyticsFacade
