// The game's side of the streaming service: whose progress is played, in which language, and when the service's own
// button shows.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationObject.h"
#include "persistence/SignInService.h"
#include "platform/streaming/sdk/Event.h"
#include "platform/streaming/sdk/VistrelPlayerIdentity.h"

class ScreenBase;

namespace TovakEngine {

class ISaveDataBackend;

// A start-up job that ends when the service has told who plays. Each profile has a save slot of its own.
class VistrelFacade : public ControllerBase<VistrelFacade, InitialisationObject>,
                      public Vistrel::Event::VistrelEventReceiver {
    DESCRIBED(VistrelFacade)
public:
    using VistrelProfile = Vistrel::VistrelSdk::VistrelProfile;

    // After the save slot of the new profile has loaded; at once when nobody plays.
    static inline Event<> _OnLoggedInProfileChanged;
    static inline Event<> _OnCurrentLanguageChanged, _OnMenuVisibilityChanged;
    // Which screens want the service's button.
    static inline Callback<bool(const Ref<ScreenBase>& screen)> _pGetVistrelButtonStateForScreen;

    static constexpr bool _pIsVistrelEnabled() { return true; }
    static bool _pIsVistrelSDKReady() { return Vistrel::VistrelSdk::IsInitialized(); }
    static bool _pIsLoggedIn() { return bool(_pLoggedInProfile()); }
    static VistrelProfile _pLoggedInProfile() {
        return _pExists() ? _pInstance()->_pCurrentProfile() : VistrelProfile();
    }
    static std::optional<Vistrel::PlayerIdentity> _pLoggedInIdentity();
    static bool _pIsMenuVisible() { return _pExists() && _pInstance()->_isMenuVisible; }
    static ISaveDataBackend* _pCloudSaveBackend();
    static IReadOnlySignInService& _pSignInService();
    static void SetVistrelButtonState(bool isWanted);

    // All profiles that ever played here, each at the place of its save slot.
    static const std::vector<std::string>& _pProfileIdList();
    static std::string _pProfileIdListAsStr();
    static void ForgetProfileId(const std::string& id);

    const VistrelProfile& _pCurrentProfile() const { return _currSdkState.currentProfile; }
    const std::string& _pCurrentProfileId() const { return _pCurrentProfile().gamerProfileId; }
    const Vistrel::VistrelSdk::Locale& _pCurrentLocale() const { return _pCurrentProfile().locale; }
    std::string _pCurrentLanguage() const;  // "en-US"; empty: that of the device
    std::optional<Vistrel::PlayerIdentity> _pCurrentIdentity() const;
    std::string _pCurrentHandle() const;
    void SetButtonDesiredVisibility(bool isWanted);

    void BeforeFirstFrame() override { CheckInit(); }
    void EachFrame() override { CheckInit(); }

protected:
    void OnCreated() override;
    void startInitialising() override { _currentState = updateInitialisation(); }
    InitialisationState updateInitialisation() override;

private:
    void OnVistrelUIVisible() override { SetMenuVisible(true); }
    void OnVistrelUIHidden() override { SetMenuVisible(false); }
    void OnUserStateChange(const Vistrel::VistrelSdk::VistrelSdkState& state) override { SetSdkState(state); }

    void CheckInit();
    void Init();
    void SetLocaleFromSystem();
    void SetSdkState(const Vistrel::VistrelSdk::VistrelSdkState& newState);
    void OnCurrentProfileChanged();
    void OnCurrentSlotLoaded();
    void OnCurrentLanguageChanged();
    void SetMenuVisible(bool isVisible);
    void OnSaveResult(bool) { RefreshButtonDesiredVisibility(); }
    void RefreshButtonDesiredVisibility();
    void RefreshButtonVisibility();
    static int RememberProfileId(const std::string& id);

    Ref<SceneObject> _vistrelSdkObject;  // authored: carries the SDK provider, switched off until this one is created

    bool _isInitialized = false, _wantShowVistrelButton = false, _isMenuVisible = false;
    Vistrel::VistrelSdk::VistrelSdkState _currSdkState;
};

}  // namespace TovakEngine
