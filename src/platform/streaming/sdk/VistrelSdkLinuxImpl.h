// The service on Linux: one player, whose slots are files on this machine.
#pragma once

#include "platform/streaming/sdk/VistrelSdkDummyImpl.h"
#include "runtime/files/Files.h"

namespace Vistrel {

// A slot is the file CloudSave/<profile>/<slot> among the saved files.
class VistrelSdkLinuxImpl : public VistrelSdkDummyImpl {
public:
    VistrelSdkLinuxImpl();

    // For tests: who plays, and under which name the others know them; without an id nobody. The game is told with the
    // next report, in its next frame. What it saves until then is still the player's before.
    static void SetProfile(const std::string& id, const std::string& name = "", const std::string& language = "",
                           const std::string& country = "");
    static void ReportProfile();
    const VistrelSdk::Locale& _pLocale() const { return _locale; }  // as the game has set it

    void SetLocale(const VistrelSdk::Locale& locale) override;
    std::optional<PlayerIdentity> GetCurrentPlayer() override;
    Pending<VistrelCloudSave::GetSlotIdsResult> GetSlotIds() override;
    Pending<VistrelCloudSave::SaveSlotResult> SaveSlot(const std::string& slotId,
                                                       const VistrelCloudSave::SlotInfo& slotInfo) override;
    Pending<VistrelCloudSave::ReadSlotResult> ReadSlot(const std::string& slotId) override;
    Pending<VistrelCloudSave::DeleteSlotResult> DeleteSlot(const std::string& slotId) override;

private:
    static void UseSlotsOfReported();

    VistrelSdk::Locale _locale;
    static inline std::string _playerName;
};

}  // namespace Vistrel
