// Counts seconds of running time over all runs of the game.
#pragma once

#include "engine/core/ControllerBase.h"
#include "persistence/BoundValue.h"

namespace TovakEngine {

// Its total is saved with all save data, in the group "SAFETIMER".
class SafeTimer {
public:
    explicit SafeTimer(const std::string& timerID, bool paused = false, bool pauseForPopups = false);
    SafeTimer(const SafeTimer&) = delete;
    SafeTimer& operator=(const SafeTimer&) = delete;
    ~SafeTimer();

    // The saved part plus what was counted since, so the total is right between saves too.
    float _pTimeSecs() { return _pSavedTime() + _timeSinceSave; }
    // Cuts to whole milliseconds, each of 10000 ticks: 1.5 seconds give 1500 and then 15000000
    // ticks.
    TimeSpan _pTimeSpan() { return TimeSpan::FromTicks(int64_t(double(_pTimeSecs()) * 1000) * 10000); }
    float _pSavedTime() { return _savedTime._pValue(); }
    // Leaves _timeSinceSave as it is, so a caller that wants an exact total has to clear that too,
    // as ResetTime and SaveTime do.
    void _pSavedTime(float seconds) { _savedTime._pValue(seconds); }
    bool _pIsPaused() { return _isPaused._pValue(); }
    void _pIsPaused(bool isPaused) { _isPaused._pValue(isPaused); }
    bool _pIsRunning() { return !_pIsPaused(); }
    std::string _pLogTag() const { return "[SafeTimer:" + _timerID + "] "; }

    void Pause() { _pIsPaused(true); }
    void Resume() { _pIsPaused(false); }
    void ResetTime();
    void Reset(bool andPause);
    // Changes memory only; the time reaches the save data with SaveTime. Callers that must respect
    // a pause check _pIsRunning first, as StaticUpdate does.
    void AddTime(float dt) { _timeSinceSave += dt; }  // paused or not
    void SaveTime();

    static void StaticInit();
    static void StaticUpdate(float dt);
    static void SaveTimers();
    static void CheckAddClosedForPopupTime(float closedForPopupTime);

    class Updater : public ControllerBase<Updater> {
        DESCRIBED(Updater)
    public:
        void OnCreation() override { Object().KeepAcrossScenes(); }
        void EachFrame() override;

    protected:
        bool TakesPlaceOf(Updater& /*first*/) override {
            return GiveWay("[SafeTimer] Updater: Singleton instance already exists");
        }
    };

private:
    static void OnAppOpen();

    std::string _timerID;
    // If true, CheckAddClosedForPopupTime passes this timer over.
    bool _pauseForPopups;
    SaveDataValue<float> _savedTime;
    // Kept as save data like the time, so the pause is not just a state of this object.
    SaveDataValue<bool> _isPaused;
    // Seconds counted but not yet part of _savedTime.
    float _timeSinceSave = 0;

    // Not owned: each timer enters and removes itself.
    static inline std::vector<SafeTimer*> _timers;
    static inline bool _wasAppJustResumed = false;  // the next frame is as long as the pause
};

}  // namespace TovakEngine
