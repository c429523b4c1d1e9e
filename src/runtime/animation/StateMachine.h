// Chooses clips by states and parameters.
#pragma once

#include <unordered_map>

#include "runtime/animation/Animated.h"
#include "runtime/animation/Animation.h"
#include "runtime/animation/StateHook.h"

// Without an animation there are no layers, and every call does nothing.
class StateMachine : public Animated {
    DESCRIBED(StateMachine)
public:
    static int Id(std::string_view name) { return AnimationId(name); }

    // A trigger waits until a change uses it; on an inactive object it is dropped.
    void SetTrigger(int id);
    void ClearTrigger(int id);
    void SetBool(int id, bool value) { Set(id, value); }
    bool GetBool(int id) const { return Get(id) != 0; }
    void SetInt(int id, int value) { Set(id, float(value)); }
    int GetInt(int id) const { return int(Get(id)); }
    void SetFloat(int id, float value) { Set(id, value); }
    float GetFloat(int id) const { return Get(id); }
    void SetTrigger(std::string_view name) { SetTrigger(Id(name)); }
    void ClearTrigger(std::string_view name) { ClearTrigger(Id(name)); }
    void SetBool(std::string_view name, bool value) { SetBool(Id(name), value); }
    bool GetBool(std::string_view name) const { return GetBool(Id(name)); }
    void SetInt(std::string_view name, int value) { SetInt(Id(name), value); }
    void SetFloat(std::string_view name, float value) { SetFloat(Id(name), value); }

    int LayerCount() const { return _animation ? int(_animation->Layers().size()) : 0; }
    void SetLayerWeight(int layer, float weight);
    // During a blend the current state is the one that is left, the next one that which was entered; else there is no
    // next one, 0. States are named by Id("Layer.State").
    bool InTransition(int layer) const;
    int CurrentState(int layer) const;
    int NextState(int layer) const;
    float StateTime(int layer) const;  // of the current state, 1 for each pass

    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }  // 0 holds the pose
    void StopPlayback() { _isStopped = true; }      // nothing runs until the next activation
    Ref<Animation> GetAnimation() const { return _animation; }
    void SetAnimation(Animation* animation);

    void OnActivation() override;
    void OnDeactivation() override;

protected:
    void Advance(float seconds) override;

private:
    struct Active {  // a state that plays
        int state = -1;
        Playhead head;
        BoundClip clip;
    };
    struct Layer {
        float weight = 1;
        Active current, next;
        float blend = 0, blended = 0;  // seconds
    };

    void Set(int id, float value);
    float Get(int id) const;
    bool IsKnown(int id) const;
    void Prepare();
    void Reset();
    Active Begin(int layer, int state);
    const StateChange* FindChange(int layer) const;
    bool Holds(const StateChange& change, float stateTime) const;
    bool UsesTrigger(const StateChange& change) const;
    void Change(int layer, const StateChange& change);
    void Play(int layer, Active& active, float seconds, bool raisesEvents);
    void CallHooks(int layer, int state, void (StateHook::*hook)(StateMachine&));
    static float TimeOf(const Active& active, const MachineState& state);

    Ref<Animation> _animation;
    float _speed = 1;

    std::vector<Layer> _layers;
    std::unordered_map<int, float> _parameters;
    std::vector<int> _usedTriggers;  // in this update
    std::unordered_map<const MachineState*, std::vector<std::unique_ptr<StateHook>>> _hooks;
    bool _isStopped = false;
    uint32_t _resets = 0;
    mutable std::vector<int> _unknown;  // ids that a warning was given for
    std::vector<std::string> _unheard;  // events likewise
};
