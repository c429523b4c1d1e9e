/*
 * Keeps the sign-in state in step with what the concrete service answers, and signs the player in
 * again at the next start. SignIn and SignOut set a passing state, which SetSignedInOrOut replaces
 * with the service's own answer. The state begins as NULL_ and SignIn refuses all but SIGNED_OUT,
 * so Initialize has to come first.
 */
#include "persistence/SignInService.h"

#include "persistence/SaveDataFacade.h"
#include "runtime/core/Log.h"

namespace TovakEngine {

void SignInService::SetSignedInOrOut() {
    const ESignInState state = _pIsSignedIn() ? ESignInState::SIGNED_IN : ESignInState::SIGNED_OUT;
    // The state is stored before listeners hear of it, so they can ask for it.
    if (std::exchange(_signInState, state) != state) _OnSignInStateChanged();
}

// On its way in or out it is neither, until that has ended.
SignInService::ESignInState SignInService::_pSignInState() {
    // Merely asking can therefore raise _OnSignInStateChanged.
    if (_signInState != ESignInState::SIGNING_IN && _signInState != ESignInState::SIGNING_OUT) SetSignedInOrOut();
    return _signInState;
}

bool SignInService::_pIsBusy() {
    const ESignInState state = _pSignInState();
    return state == ESignInState::SIGNING_IN || state == ESignInState::SIGNING_OUT;
}
bool SignInService::_pCanSignIn() { return _pSignInState() == ESignInState::SIGNED_OUT; }
bool SignInService::_pCanSignOut() { return _pSignInState() == ESignInState::SIGNED_IN && SupportsFeature(SIGN_OUT); }

void SignInService::Initialize(const Callback<void()>& onResult) {
    SaveDataFacade::_pOnSave.Add(this, &SignInService::SaveSignedInState);
    _Initialize([this, onResult] {
        SetSignedInOrOut();
        // The key exists if the player was signed in at the last save.
        if (SaveDataFacade::HasKey(SignedInKey()) && _signInState == ESignInState::SIGNED_OUT) SignIn(true, onResult);
        else onResult();
    });
}

void SignInService::SignIn(bool isAutoSignIn, const Callback<void()>& onResult) {
    if (_signInState != ESignInState::SIGNED_OUT) {
        Log::Error(_pLogTag() + "SignIn: Unexpected sign in state:" + ToText(_signInState));
        return onResult();
    }
    _signInState = ESignInState::SIGNING_IN;
    _SignIn(isAutoSignIn, [this, onResult] {
        // After a failed attempt this gives SIGNED_OUT, which listeners hear too, as it differs
        // from SIGNING_IN.
        SetSignedInOrOut();
        onResult();
    });
}

void SignInService::SignOut() {
    if (_signInState != ESignInState::SIGNED_IN)
        return Log::Error(_pLogTag() + "SignOut: Unexpected sign in state:" + ToText(_signInState));
    _signInState = ESignInState::SIGNING_OUT;
    _SignOut();
    SetSignedInOrOut();
}

void SignInService::SaveSignedInState() {
    if (_pIsSignedIn()) SaveDataFacade::SetBool(SignedInKey(), true);
    else SaveDataFacade::DeleteKey(SignedInKey());
}

}  // namespace TovakEngine
