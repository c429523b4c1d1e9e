// A connection to an account that a player signs in to.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"
#include "runtime/picture/Texture.h"

namespace TovakEngine {

class IReadOnlySignInService {
public:
    virtual ~IReadOnlySignInService() = default;
    virtual std::string _pServiceName() const = 0;
    virtual bool _pIsSignedIn() const = 0;
    virtual std::string _pUserId() const = 0;
    virtual Event<>& _pOnSignInStateChanged() = 0;
};

// Base of the services. Save data remembers that the player was signed in, and the next start signs in again.
class SignInService : public Referable, public IReadOnlySignInService {
public:
    enum class ESignInState { NULL_, SIGNED_IN, SIGNED_OUT, SIGNING_IN, SIGNING_OUT };
    enum EFeatures { SIGN_OUT = 1, USER_NAME = 2, USER_IMAGE = 4 };

    virtual std::string _pServiceShortName() const = 0;  // for keys and logs
    virtual int _pFeatures() const = 0;
    virtual std::string _pUserName() const = 0;
    virtual void GetUserImage(const Callback<void(Texture*)>& onResult) = 0;

    void Initialize(const Callback<void()>& onResult);
    void SignIn(bool isAutoSignIn, const Callback<void()>& onResult);
    void SignOut();

    bool _pIsBusy();  // on its way in or out
    bool _pCanSignIn();
    bool _pCanSignOut();
    bool SupportsAnyFeatures(int features) const { return (_pFeatures() & features) != 0; }
    bool SupportsFeature(EFeatures feature) const { return SupportsAnyFeatures(feature); }
    bool SupportsAllFeatures(int features) const { return (_pFeatures() & features) == features; }

    Event<> _OnSignInStateChanged;
    Event<>& _pOnSignInStateChanged() override { return _OnSignInStateChanged; }
    std::string ToString() const { return "SignInService( " + _pServiceShortName() + ")"; }

protected:
    virtual void _Initialize(const Callback<void()>& onResult) = 0;
    virtual void _SignIn(bool isAutoSignIn, const Callback<void()>& onResult) = 0;
    virtual void _SignOut() = 0;

private:
    std::string _pLogTag() const { return "[" + ToString() + "] "; }
    std::string SignedInKey() const { return "SIGNED_IN_" + _pServiceShortName(); }
    ESignInState _pSignInState();
    void SetSignedInOrOut();
    void SaveSignedInState();

    ESignInState _signInState = ESignInState::NULL_;
};
DESCRIBE_ENUM(SignInService::ESignInState, NULL_, SIGNED_IN, SIGNED_OUT, SIGNING_IN, SIGNING_OUT)

}  // namespace TovakEngine
