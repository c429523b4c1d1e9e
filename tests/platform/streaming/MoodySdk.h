// The streaming service with moods: a test decides what it answers, and when.
#pragma once

#include <chrono>
#include <deque>
#include <thread>

#include "persistence/SaveSlotFacade.h"
#include "platform/streaming/VistrelFacade.h"
#include "platform/streaming/sdk/SdkProvider.h"
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"
#include "runtime/core/Game.h"

// Answers cloud save requests through the Linux service it is built on, but bends the result to a
// mood and can hold it back. Requests pass through InTime(), which either returns the answer or
// queues it until a test calls Answer(), oldest first. Moods, queue and button flag are static, so
// tests reach them without the object, and they last beyond it. The helpers after the class step
// the game until something is so, which most waits in these tests rest on.
class MoodySdk : public Vistrel::VistrelSdkLinuxImpl {
public:
    using CloudSave = Vistrel::VistrelCloudSave;
    using Status = CloudSave::CloudSaveStatus;

    // Replaces the maker of the service, so it must be called before the first use of the service
    // in the process.
    static void Use() {
        Vistrel::SdkProvider::MakeSdk = []() -> std::unique_ptr<Vistrel::SdkApi> {
            return std::make_unique<MoodySdk>();
        };
    }
    static void Play(const std::string& profile, const std::string& language = "", const std::string& country = "") {
        SetProfile(profile, "", language, country);
        ReportProfile();
    }

    static inline Status mood = Status::Ok;  // of a conflict the service keeps what it is told to
    static inline Status moodOnConflict = Status::Ok;
    static inline bool answersAtOnce = true;
    static inline bool showsButton = false;

    static bool IsBusy() { return !_held.empty(); }
    // Lets the oldest answer go.
    static void Answer() {
        // The answer leaves the queue before it runs, because running it may start a request that
        // joins the queue. There must be one; ask IsBusy() first.
        const auto answer = std::move(_held.front());
        _held.pop_front();
        answer();
    }

    void ShowVistrelAccessButton() override { showsButton = true; }
    void HideVistrelAccessButton() override { showsButton = false; }

    Pending<CloudSave::SaveSlotResult> SaveSlot(const std::string& slot, const CloudSave::SlotInfo& info) override {
        // The slot is written at once, and what waits is the news of it.
        if (mood == Status::Ok) return InTime(VistrelSdkLinuxImpl::SaveSlot(slot, info));
        // What is kept in the end is decided here already: until then another may play.
        if (mood == Status::SlotConflict && moodOnConflict == Status::Ok) VistrelSdkLinuxImpl::SaveSlot(slot, info);
        // The conflict is filled in for every mood but Ok, with the copy just sent first and the
        // outdated one second.
        return InTime(Ready(CloudSave::SaveSlotResult{{mood, ""}, CloudSave::ConflictResolution{info, Outdated()}}));
    }
    Pending<CloudSave::ReadSlotResult> ReadSlot(const std::string& slot) override {
        Pending<CloudSave::ReadSlotResult> moody;
        // The mood is the one at the time of the request, even if a test changes it before the
        // answer. A read that failed by itself passes unchanged, since it has no slot to put into
        // a conflict.
        VistrelSdkLinuxImpl::ReadSlot(slot).Then([moody, mood = mood](CloudSave::ReadSlotResult result) {
            if (mood != Status::Ok && result.status == Status::Ok) {
                // The slot is copied into the conflict first, as the reset on the next line
                // empties it.
                result.conflictResolution = {Outdated(), *result.slotInfo};
                result.slotInfo.reset();
                result.status = mood;
            }
            moody.Complete(result);
        });
        return InTime(moody);
    }
    Pending<CloudSave::ResolveConflictResult> ResolveConflict(const std::string&,
                                                              CloudSave::CloudSaveResolution) override {
        // Comes at once, even while other answers are held. What was chosen is ignored, because
        // SaveSlot() has already stored it.
        return Ready(CloudSave::ResolveConflictResult{moodOnConflict, ""});
    }

private:
    // With -1 coins, less than a test ever earns, it is noticed wherever it wins.
    static CloudSave::SlotInfo Outdated() { return CloudSave::SlotInfo("SaveDataBuffer:SIMPLE:coins=INT~-1"); }
    template <class Result>
    static Pending<Result> Ready(Result result) {
        Pending<Result> pending;
        pending.Complete(std::move(result));
        return pending;
    }
    template <class Result>
    static Pending<Result> InTime(const Pending<Result>& answer) {
        if (answersAtOnce) return answer;
        Pending<Result> late;
        // The wait for the real answer begins when the test lets it go, so late is completed then
        // or, if the service is slower, after that.
        _held.push_back([=] { answer.Then([late](const Result& result) { late.Complete(result); }); });
        return late;
    }

    static inline std::deque<std::function<void()>> _held;
};

// The present slot lies in the service's cloud save, and can be played.
inline bool IsPlayable() {
    using namespace TovakEngine;
    // A loaded slot is not enough, as it may still lie with another backend.
    return SaveSlotFacade::_pHasCurrentSlotLoaded() &&
           SaveSlotFacade::_pCurrSlotData()->_pBackend() == VistrelFacade::_pCloudSaveBackend();
}

// Frame after frame; false when it does not come about within some seconds.
inline bool StepUntil(const std::function<bool()>& isSo) {
    // The condition is asked before every frame, so one that holds already costs none, and once
    // more at the end. A condition with side effects must bear that.
    for (int i = 0; i < 5000 && !isSo(); ++i) {
        Game::Step();
        // Gives other threads time to work; 5000 rounds make at least five seconds.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isSo();
}
