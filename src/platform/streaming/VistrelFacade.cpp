/*
 * Links the streaming SDK to the game's save slots, language, user id and screens. SetSdkState
 * takes in each new state, compares it with the one before and passes on a changed profile or
 * language. Each profile has its own save slot, numbered by its place in a saved list, and the
 * change of profile is announced only when that slot has loaded. The access button follows the
 * current screen and is withheld while a slot loads or saves.
 */
#include "platform/streaming/VistrelFacade.h"

#include "engine/core/Extensions.h"
#include "persistence/SaveSlotFacade.h"
#include "persistence/UserTrackingFacade.h"
#include "platform/streaming/SaveDataBackend_VistrelCloudSave.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

using Vistrel::VistrelSdk;

DESCRIBE(VistrelFacade, InitialisationObject, _vistrelSdkObject)

namespace {

constexpr const char* LOG_TAG = "[VistrelFacade] ";
constexpr const char* ForgottenId = "X";  // keeps its place, so that the slots behind it stay those of their profiles

// The place of an id in the list is its slot number: "a|b" gives slot 0 to a and slot 1 to b. The
// order must therefore never change.
struct ProfileIds {
    PlayerPrefsValue<SaveText> asStr{"PVrxF_PIL", SaveText(""), true};
    std::vector<std::string> list;

    ProfileIds() {
        // Empty text is not split, so the list starts with no entries at all and the first profile
        // gets slot 0.
        if (const std::string text = asStr._pValue().value_or(""); !text.empty()) list = Split(text, '|');
    }
    void Save() { asStr._pValue(Extensions::StringJoin(list, "|")); }
};
ProfileIds& Ids() {
    static ProfileIds& ids = *new ProfileIds();
    return ids;
}

// Lets the save backend ask about the player without knowing the facade; it keeps nothing itself
// and reads the facade anew each time.
class SignInServiceImpl : public IReadOnlySignInService {
    std::string _pServiceName() const override { return "Vistrel"; }
    bool _pIsSignedIn() const override { return VistrelFacade::_pIsLoggedIn(); }
    std::string _pUserId() const override { return VistrelFacade::_pLoggedInProfile().gamerProfileId; }
    Event<>& _pOnSignInStateChanged() override { return VistrelFacade::_OnLoggedInProfileChanged; }
};

}  // namespace

IReadOnlySignInService& VistrelFacade::_pSignInService() {
    static SignInServiceImpl& service = *new SignInServiceImpl();
    return service;
}
ISaveDataBackend* VistrelFacade::_pCloudSaveBackend() {
    // The backend is given the address of the sign-in service, which must outlive it; neither is
    // ever freed.
    static auto& backend = *new SaveDataBackend_VistrelCloudSave(&_pSignInService());
    return &backend;
}

// ---- life ----

void VistrelFacade::OnCreated() {
    InitialisationObject::OnCreated();
    Object().KeepAcrossScenes();
    if (_vistrelSdkObject) _vistrelSdkObject->SetActive(true);
}

// A ready SDK is not enough: it stays INITIALISING until a player is logged in as well.
InitialisationState VistrelFacade::updateInitialisation() {
    return _pIsVistrelSDKReady() && _pIsLoggedIn() ? InitialisationState::FINISHED : InitialisationState::INITIALISING;
}

void VistrelFacade::CheckInit() {
    // The flag lets Init through once, so repeated calls do not register the receivers again.
    if (!_isInitialized && _pIsVistrelSDKReady()) Init();
}

void VistrelFacade::Init() {
    Vistrel::Event::RegisterEventReceiver(this);
    SetLocaleFromSystem();
    RefreshButtonDesiredVisibility();
    // What the button depends on, slot loading, slot saving and the current screen, can change at
    // each of these events, so it is worked out again every time.
    SaveSlotFacade::_OnSaveCurrentSlot.Add(this, &VistrelFacade::RefreshButtonDesiredVisibility);
    SaveSlotFacade::_OnSaveCurrentSlotResult.Add(this, &VistrelFacade::OnSaveResult);
    SaveSlotFacade::_OnCurrentSlotLoaded.Add(this, &VistrelFacade::RefreshButtonDesiredVisibility);
    ScreenFacade::_pOnCurrentScreenChanged.Add(this, &VistrelFacade::RefreshButtonDesiredVisibility);
    _isInitialized = true;
}

// ---- the player ----

std::optional<Vistrel::PlayerIdentity> VistrelFacade::_pLoggedInIdentity() {
    // None both without a facade and when the SDK knows no current player.
    return _pExists() ? _pInstance()->_pCurrentIdentity() : std::nullopt;
}
std::optional<Vistrel::PlayerIdentity> VistrelFacade::_pCurrentIdentity() const {
    return Vistrel::VistrelPlayerIdentity::GetCurrentPlayer();
}
std::string VistrelFacade::_pCurrentHandle() const {
    const auto identity = _pCurrentIdentity();
    return identity ? identity->handle : "";
}

void VistrelFacade::SetSdkState(const VistrelSdk::VistrelSdkState& newState) {
    // Taken as copies before the state is replaced, since both getters read from it. The handlers
    // run after the replacement and so see the new state.
    const std::string oldProfileId = _pCurrentProfileId(), oldLanguage = _pCurrentLanguage();
    _currSdkState = newState;
    if (_pCurrentProfileId() != oldProfileId) OnCurrentProfileChanged();
    if (_pCurrentLanguage() != oldLanguage) OnCurrentLanguageChanged();
}

void VistrelFacade::OnCurrentProfileChanged() {
    // An earlier change may still be waiting for its slot. Dropping that wait first keeps the
    // handler from being added twice or announcing a profile that has been left.
    SaveSlotFacade::_OnCurrentSlotLoaded.Remove(this, &VistrelFacade::OnCurrentSlotLoaded);
    if (const std::string id = _pCurrentProfileId(); !id.empty()) {
        SaveSlotFacade::SetCurrentSlot(RememberProfileId(id), true);
        RefreshButtonDesiredVisibility();
        UserTrackingFacade::SetAppSpecificUserID(id);
    } else SaveSlotFacade::SetCurrentSlot(-1, true);
    // Logged out, the slot is -1 and nothing has to load, so the news goes out at once, as it does
    // for a slot that is already there. Otherwise OnCurrentSlotLoaded sends it, so listeners find
    // the new player's data in place.
    if (SaveSlotFacade::_pCurrentSlot() < 0 || SaveSlotFacade::_pHasCurrentSlotLoaded()) _OnLoggedInProfileChanged();
    else SaveSlotFacade::_OnCurrentSlotLoaded.Add(this, &VistrelFacade::OnCurrentSlotLoaded);
}

// Late news of the slot before may come first.
void VistrelFacade::OnCurrentSlotLoaded() {
    if (!SaveSlotFacade::_pHasCurrentSlotLoaded()) return;
    // Removed before the announcement, so that one change of profile is announced once and later
    // loads of the slot are not taken for another.
    SaveSlotFacade::_OnCurrentSlotLoaded.Remove(this, &VistrelFacade::OnCurrentSlotLoaded);
    _OnLoggedInProfileChanged();
}

const std::vector<std::string>& VistrelFacade::_pProfileIdList() { return Ids().list; }
std::string VistrelFacade::_pProfileIdListAsStr() { return Ids().asStr._pValue().value_or(""); }

int VistrelFacade::RememberProfileId(const std::string& id) {
    auto& list = Ids().list;
    const auto known = std::find(list.begin(), list.end(), id);
    // Worked out before push_back, which can invalidate known. For an id not in the list, known is
    // the end, so the number is the old size: with a and b known, c gets slot 2, just where it is
    // then added.
    const int slot = int(known - list.begin());
    if (known != list.end()) return slot;
    list.push_back(id);
    Ids().Save();
    return slot;
}

void VistrelFacade::ForgetProfileId(const std::string& id) {
    auto& list = Ids().list;
    const auto known = std::find(list.begin(), list.end(), id);
    // An unknown id changes nothing and saves nothing. After a, b, c has lost b, c is still slot
    // 2, and if b comes back it is added at the end as slot 3.
    if (known == list.end()) return;
    *known = ForgottenId;
    Ids().Save();
}

// ---- the language ----

std::string VistrelFacade::_pCurrentLanguage() const {
    const VistrelSdk::Locale& locale = _pCurrentLocale();
    if (locale.language.empty()) return "";  // a country alone is none
    // "en" with "GB" gives "en-GB", and "en" without a country stays "en".
    return locale.language + (locale.country.empty() ? "" : "-" + locale.country);
}

void VistrelFacade::OnCurrentLanguageChanged() {
    LocalisationFacade::Instance().ForceLanguage(_pCurrentLanguage());
    // When the service names no language, the system's is sent to it. The event comes last, after
    // the game's language has been dealt with.
    if (_pCurrentLanguage().empty()) SetLocaleFromSystem();
    _OnCurrentLanguageChanged();
}

void VistrelFacade::SetLocaleFromSystem() {
    VistrelSdk::Locale locale;
    // The call fills both fields of locale, and they are sent on only if it succeeds.
    if (LocalisationFacade::TryGetSystemLanguageInfo(locale.language, locale.country)) VistrelSdk::SetLocale(locale);
    else Log::Error(std::string(LOG_TAG) + "SetLocaleFromSystem: Failed to get system language info");
}

// ---- the service's menu and its button ----

void VistrelFacade::SetMenuVisible(bool isVisible) {
    // The exchange stores the new value and returns the old, so the event is raised only on a real
    // change.
    if (std::exchange(_isMenuVisible, isVisible) != isVisible) _OnMenuVisibilityChanged();
}

void VistrelFacade::SetVistrelButtonState(bool isWanted) {
    // Without a facade the wish is dropped, not kept for later.
    if (_pExists()) _pInstance()->SetButtonDesiredVisibility(isWanted);
}
void VistrelFacade::SetButtonDesiredVisibility(bool isWanted) {
    // Only a changed wish reaches the SDK, so the many events that lead here do not repeat the
    // same call.
    if (std::exchange(_wantShowVistrelButton, isWanted) != isWanted) RefreshButtonVisibility();
}

// Whoever opens the menu may change the profile: not while its slot is on its way.
void VistrelFacade::RefreshButtonDesiredVisibility() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    // The order matters: the screen is tested for null before the game's rule is asked about it,
    // and a loading or saving slot settles the matter before either.
    SetButtonDesiredVisibility(!SaveSlotFacade::_pIsCurrentSlotLoading() && !SaveSlotFacade::_pIsCurrentSlotSaving() &&
                               screens && screens->_pCurrentScreen() &&
                               _pGetVistrelButtonStateForScreen(screens->_pCurrentScreen()));
}

void VistrelFacade::RefreshButtonVisibility() {
    if (!_pIsVistrelSDKReady()) {
        // An error only if the button was to be shown; with nothing on show yet, a wish to hide it
        // needs no call.
        if (_wantShowVistrelButton) Log::Error(std::string(LOG_TAG) + "RefreshButtonVisibility: Vistrel SDK not ready");
    } else if (_wantShowVistrelButton) VistrelSdk::ShowVistrelAccessButton();
    else VistrelSdk::HideVistrelAccessButton();
}

}  // namespace TovakEngine
