/*
 * Keeps three saved values, the kind of user id, the id itself and the consent, and tells
 * listeners when the id or the consent changes. Reading the user id may also write: while no kind
 * is decided, the device's id is tried and then a random one, and the first that works is saved
 * with its kind. The game can put its own id in place at any time. Both setters store first and
 * raise their event afterwards, so a listener reads the new value.
 */
#include "persistence/UserTrackingFacade.h"

#include <random>

#include "persistence/BoundValue.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Device.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[UserTrackingFacade] ";
constexpr const char* EMPTY_GUID = "00000000-0000-0000-0000-000000000000";

using EUserIDType = UserTrackingFacade::EUserIDType;

// Each value has its key and its default. The two numbers are enumeration members saved as
// int32_t, and 0 stands for undecided in both.
struct State {
    PlayerPrefsValue<int32_t> userIDType{"UTF_UIDT", 0};
    PlayerPrefsValue<SaveText> cachedUserID{"UTF_UIDC", SaveText("")};
    PlayerPrefsValue<int32_t> userConsentState{"UTF_UCS", 0};
};
// Made at the first use and never freed, so it can still be read while other static objects are
// destroyed at exit.
State& Get() {
    static State& state = *new State();
    return state;
}

void SetUserIDType(EUserIDType type) { Get().userIDType._pValue(int32_t(type)); }

// Of random digits, with the marks of that kind.
std::string NewGuid() {
    std::random_device device;
    std::string guid = EMPTY_GUID;
    // The zeros are only a pattern: each is replaced by a random digit, while the hyphens stay
    // where they are.
    for (char& c : guid)
        if (c != '-') c = "0123456789abcdef"[device() & 15];
    // Index 14 holds the version digit and index 19 the variant, whose two upper bits are 10,
    // hence 8, 9, a or b. Both must be set after the loop, which would overwrite them.
    guid[14] = '4';
    guid[19] = "89ab"[device() & 3];
    return guid;
}

}  // namespace

std::string UserTrackingFacade::_pCachedUserID() { return Get().cachedUserID._pValue().value_or(""); }
void UserTrackingFacade::_pCachedUserID(const std::string& userID) {
    // The same id again neither saves nor raises the event.
    if (_pCachedUserID() == userID) return;
    Get().cachedUserID._pValue(userID);
    _OnUserIDChanged();
}

EUserIDType UserTrackingFacade::_pUserIDType() { return EUserIDType(Get().userIDType._pValue()); }

// An id that another source has left is kept.
SaveText UserTrackingFacade::TryGetCachedOr(std::string (*makeUserID)()) {
    // The maker runs only while nothing is cached, and its id goes through the setter, so a mere
    // reading can raise _OnUserIDChanged. If the maker returns "", nothing changes and the result
    // is none.
    if (_pCachedUserID().empty()) _pCachedUserID(makeUserID());
    const std::string userID = _pCachedUserID();
    return userID.empty() ? SaveText() : SaveText(userID);
}

SaveText UserTrackingFacade::_pUserID() {
    if (_pUserIDType() != EUserIDType::NULL_) return TryGetUserID();
    for (const EUserIDType type : {EUserIDType::ENGINE_DEVICE_UID, EUserIDType::TOVAK_GUID}) {
        // TryGetUserID switches on the saved kind, so the kind has to be set before the attempt.
        // On a device without an id the loop goes on to TOVAK_GUID, and that kind stays saved.
        SetUserIDType(type);
        if (const SaveText userID = TryGetUserID()) return userID;
    }
    Log::Error(std::string(LOG_TAG) + "TryInitializeUserID: Failed to initialize user ID");
    // Back to undecided, so that the next reading tries both kinds again.
    SetUserIDType(EUserIDType::NULL_);
    return std::nullopt;
}

SaveText UserTrackingFacade::TryGetUserID() {
    SaveText userID;
    switch (_pUserIDType()) {
        // The game's id cannot be made here, so the maker yields "" and the result is none until
        // SetAppSpecificUserID has been called.
        case EUserIDType::APP_SPECIFIC: return TryGetCachedOr([] { return std::string(); });
        case EUserIDType::TOVAK_GUID:
            userID = TryGetCachedOr(&NewGuid);
            if (!userID) Log::Error(std::string(LOG_TAG) + "TryGetTovakGuidUserID: Failed to create GUID user ID");
            return userID;
        case EUserIDType::ENGINE_DEVICE_UID:
            userID = TryGetCachedOr(&Device::UniqueId);
            if (!userID) Log::Error(std::string(LOG_TAG) + "TryGetDeviceUserID: The device has no unique ID");
            return userID;
        case EUserIDType::IOS_IDFA:
            Log::Error(std::string(LOG_TAG) + "TryGetiOSIDFAUserID: Can't use IDFA on this platform");
            return std::nullopt;
        default:
            Log::Error(LOG_TAG + ("TryGetUserID: Unexpected user ID type: " + ToText(_pUserIDType())));
            return std::nullopt;
    }
}

void UserTrackingFacade::SetAppSpecificUserID(const std::string& userID) {
    if (userID.empty()) return Log::Error(std::string(LOG_TAG) + "SetAppSpecificUserID: Null or empty user ID");
    const EUserIDType type = _pUserIDType();
    // A kind decided earlier only causes a warning; the game's id still replaces it.
    if (type != EUserIDType::NULL_ && type != EUserIDType::APP_SPECIFIC)
        Log::Warning(LOG_TAG + ("SetAppSpecificUserID: User ID type already set: " + ToText(type)));
    // The kind comes before the id, because the id's setter raises the event and listeners may ask
    // for the kind.
    SetUserIDType(EUserIDType::APP_SPECIFIC);
    _pCachedUserID(userID);
}

UserTrackingFacade::EUserConsentState UserTrackingFacade::_pUserConsent() {
    return EUserConsentState(Get().userConsentState._pValue());
}
void UserTrackingFacade::_pUserConsent(EUserConsentState state) {
    if (_pUserConsent() == state) return;
    Get().userConsentState._pValue(int32_t(state));
    _OnUserConsentStateChanged();
}

bool UserTrackingFacade::IsValidGuid(const std::string& guid) { return !guid.empty() && guid != EMPTY_GUID; }

}  // namespace TovakEngine
