// Under which id the player is known to the studio's services, and whether they agreed to be tracked.
#pragma once

#include "persistence/TypedValues.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"

namespace TovakEngine {

// A static front to the saved id and consent; it holds no data of its own but the two events.
class UserTrackingFacade {
public:
    // These numbers are what is saved, so a member must keep its value or stored kinds would be
    // read as others.
    enum class EUserIDType {
        NULL_ = 0,              // not yet decided
        APP_SPECIFIC = 1,       // set by the game
        TOVAK_GUID = 2,         // made at random
        ENGINE_DEVICE_UID = 3,  // that of the device
        IOS_IDFA = 4            // not on this platform
    };
    // Saved by number as well; 0 is also what a player who was never asked has.
    enum class EUserConsentState { NOT_DETERMINED = 0, CONSENT_GIVEN = 1, CONSENT_DENIED = 2 };
    enum class EDataProtectionLaw { NULL_ = 0, GDPR = 1, CCPA = 2 };

    // Neither carries the new value: listeners read it back through the getters.
    static inline Event<> _OnUserIDChanged, _OnUserConsentStateChanged;

    // None when no source yields an id. The first reading can save a kind and an id and raise
    // _OnUserIDChanged, so a listener that reads it should expect that.
    static SaveText _pUserID();  // decided on the first reading
    static void SetAppSpecificUserID(const std::string& userID);
    static EUserIDType _pUserIDType();
    static std::string _pCachedUserID();
    // Leaves the kind as it is; SetAppSpecificUserID sets both.
    static void _pCachedUserID(const std::string& userID);

    static EUserConsentState _pUserConsent();
    static void _pUserConsent(EUserConsentState state);
    static void SetUserConsentGiven() { _pUserConsent(EUserConsentState::CONSENT_GIVEN); }
    static void SetUserConsentDenied() { _pUserConsent(EUserConsentState::CONSENT_DENIED); }
    // True after a refusal too: it says that there is an answer, not which one.
    static bool _pIsUserConsentDetermined() { return _pUserConsent() != EUserConsentState::NOT_DETERMINED; }
    static bool _pIsUserConsentGiven() { return _pUserConsent() == EUserConsentState::CONSENT_GIVEN; }
    static bool _pIsUserConsentDenied() { return _pUserConsent() == EUserConsentState::CONSENT_DENIED; }
    static bool IsUserSubjectToDataProtectionLaw(EDataProtectionLaw law) { return law == EDataProtectionLaw::GDPR; }
    static bool IsValidGuid(const std::string& guid);

private:
    static SaveText TryGetUserID();
    // A plain function pointer, so a maker can be a static function or a lambda that captures
    // nothing.
    static SaveText TryGetCachedOr(std::string (*makeUserID)());
};
DESCRIBE_ENUM(UserTrackingFacade::EUserIDType, NULL_, APP_SPECIFIC, TOVAK_GUID, ENGINE_DEVICE_UID, IOS_IDFA)
DESCRIBE_ENUM(UserTrackingFacade::EUserConsentState, NOT_DETERMINED, CONSENT_GIVEN, CONSENT_DENIED)

namespace UserConsentStateExtensions {
using State = UserTrackingFacade::EUserConsentState;
inline bool IsConsentDetermined(State state) { return state != State::NOT_DETERMINED; }
inline bool IsConsentGiven(State state) { return state == State::CONSENT_GIVEN; }
inline bool IsConsentDenied(State state) { return state == State::CONSENT_DENIED; }
// Three states in an optional: NOT_DETERMINED gives none, CONSENT_GIVEN true and CONSENT_DENIED
// false. Testing the optional itself asks only whether there is an answer.
inline std::optional<bool> ToBool(State state) {
    return IsConsentDetermined(state) ? std::optional(IsConsentGiven(state)) : std::nullopt;
}
}  // namespace UserConsentStateExtensions

}  // namespace TovakEngine
