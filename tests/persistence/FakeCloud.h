// A cloud save whose answers the test decides.
#pragma once

#include <deque>

#include "persistence/SaveDataBackend_RemoteSaveSerializedBase.h"

class FakeSignIn : public TovakEngine::IReadOnlySignInService {
public:
    std::string user;  // empty: signed out
    Event<> onChanged;

    // The user is set before the event is raised, so handlers that ask find the new one. An empty
    // name signs out.
    void SignIn(const std::string& newUser) {
        user = newUser;
        onChanged();
    }
    std::string _pServiceName() const override { return "Fake"; }
    bool _pIsSignedIn() const override { return !user.empty(); }
    std::string _pUserId() const override { return user; }
    Event<>& _pOnSignInStateChanged() override { return onChanged; }
};

// Each transfer becomes a piece of work in _waiting. It runs at once or when the test calls
// Answer().
class FakeCloud : public TovakEngine::SaveDataBackend_RemoteSaveSerializedBase {
public:
    using Texts = std::map<std::string, std::string>;

    explicit FakeCloud(FakeSignIn* signIn = nullptr, bool doLocalCaching = false)
        : SaveDataBackend_RemoteSaveSerializedBase("FakeCloud", signIn, doLocalCaching) {}

    Texts stored;  // by user
    bool answersAtOnce = true, fails = false;
    int numLoads = 0, numSaves = 0;
    Callback<void(const std::string& user, const std::string& text)> onStored;

    // Lets the transfer in flight end.
    void Answer() {
        // Taken off the queue before it runs, as its callback may start another transfer and come
        // back here. There has to be one waiting; IsBusy() tells.
        const auto answer = std::move(_waiting.front());
        _waiting.pop_front();
        answer();
    }
    bool IsBusy() const { return !_waiting.empty(); }

protected:
    void RemoteSaveImpl(const std::string& text, const DOnRemoteSaveImplResult& onResult) override {
        ++numSaves;
        // The user is the one at the start of the transfer, but fails is read at its end, so a
        // test can change either while it is in flight.
        Do([this, text, onResult, user = _pCurrentUserId().value_or("")] {
            if (!fails) {
                stored[user] = text;
                onStored(user, text);
            }
            onResult(!fails);
        });
    }
    void RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) override {
        ++numLoads;
        Do([this, onResult, user = _pCurrentUserId().value_or("")] {
            const auto found = stored.find(user);
            // Success without a text means that the cloud was reached and holds nothing for this
            // user.
            onResult(!fails, fails || found == stored.end() ? std::nullopt : std::optional(found->second));
        });
    }

private:
    void Do(std::function<void()> work) {
        _waiting.push_back(std::move(work));
        // This ends the oldest transfer, which is not the new one if others were waiting.
        if (answersAtOnce) Answer();
    }
    std::deque<std::function<void()>> _waiting;
};
