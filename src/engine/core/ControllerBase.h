// Base of components of which one exists and that are reached from everywhere.
#pragma once

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

//     class ControllerWindDirection : public ControllerBase<ControllerWindDirection> {
//         DESCRIBED(ControllerWindDirection)
//     public:
//         float _pAngleDegCurrent() const;
//     };
//
//     DESCRIBE(ControllerWindDirection, Component)
//
//     if (ControllerWindDirection::_pExists()) Steer(ControllerWindDirection::_pInstance()->_pAngleDegCurrent());
//
// One that has another base names it: ControllerBase<ControllerLoadout, InitialisationObject>.
template <class T, class Base = Component>
class ControllerBase : public Base {
public:
    // None before its creation and after its last hook.
    static const Ref<T>& _pInstance() { return _instance; }
    static bool _pExists() { return bool(_instance); }

protected:
    // On a lasting object of that name, when there is none yet.
    static const Ref<T>& MakeInstance(const std::string& name) {
        if (!_instance) SceneObject::Create(name).template Add<T>().Object().KeepAcrossScenes();
        return _instance;
    }

    // The rule for a second one, asked of the newcomer before its creation. True: it takes the place of the first.
    virtual bool TakesPlaceOf(T& /*first*/) {
        return GiveWay("[" + TypeOf<T>().Name() + "] Singleton instance already exists");
    }
    bool GiveWay(const std::string& problem) {
        Log::Error(problem, this);
        Destroy(this);
        return false;
    }

    void BeforeCreation() override {
        Base::BeforeCreation();
        if (!_instance || TakesPlaceOf(*_instance)) _instance = static_cast<T*>(this);
    }
    void AfterDestruction() override {
        if (_instance == static_cast<T*>(this)) _instance = nullptr;
        Base::AfterDestruction();
    }

private:
    static inline Ref<T> _instance;
};
