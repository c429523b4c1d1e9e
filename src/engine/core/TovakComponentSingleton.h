// Base of components of which one exists.
#pragma once

#include "runtime/core/Log.h"
#include "runtime/core/OfRun.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"

//     class InitialisationFacade : public TovakComponentSingleton<InitialisationFacade> { ... };
template <class T>
class TovakComponentSingleton : public Component {
public:
    // Found in the loaded scenes, else cloned from the template named like the class, else made. None once the instance
    // was destroyed for good.
    static Ref<T> _pInstance() {
        if (_hasBeenFinalDestroyed) return nullptr;
        if (_instance) return _instance;
        const Type& type = TypeOf<T>();
        _instance = SceneObject::Find<T>();
        if (!_instance) _instance = Clone(Resources::Load<T>(type.Name()));
        if (!_instance) _instance = SceneObject::Create(type.FullName()).template Add<T>();
        if (_instance && !_hasBeenInitialised) {
            if (_instance->_isAutoInitialise) _instance->Initialise();
            else Log::Error(type.FullName() + " was not initialised before it's instance was accessed!");
        }
        return _instance;
    }
    static bool _pExists() { return bool(_instance); }  // never searches or makes one
    static bool _pIsInitialised() { return _pExists() && _hasBeenInitialised; }

    void Initialise() {
        OnInitialise();
        _hasBeenInitialised = true;
    }

    virtual void OnInitialise() {}
    // Asked of the instance when another one is created. True: it has dealt with the newcomer; false: the newcomer's
    // object is destroyed.
    virtual bool OnResolveSingletonConflict(T& /*newInstance*/) { return false; }

protected:
    void BeforeCreation() override {
        T& self = static_cast<T&>(*this);
        if (_instance && !(_instance == &self)) {
            if (!_instance->OnResolveSingletonConflict(self)) Destroy(Object());
            return;
        }
        if (_hasBeenFinalDestroyed) return;
        if (_dontDestroyOnLoad) Object().KeepAcrossScenes();
        if (_instance) return;  // asked for before its creation
        _instance = self;
        if (_isAutoInitialise && !_hasBeenInitialised) Initialise();
    }

    void AfterDestruction() override {
        if (!(_instance == static_cast<T*>(this))) return;
        _instance = nullptr;
        _hasBeenFinalDestroyed = !_allowBeingDestroyed;
        _hasBeenInitialised = false;
    }

    bool _dontDestroyOnLoad = true;
    bool _isAutoInitialise = true;      // at creation or first access
    bool _allowBeingDestroyed = false;  // else no other instance follows a destroyed one

private:
    static inline Ref<T> _instance;
    static inline bool _hasBeenInitialised = false;
    static inline OfRun<bool> _hasBeenFinalDestroyed;

    DESCRIBE_TEMPLATE(TovakComponentSingleton<T>, Component, _dontDestroyOnLoad, _isAutoInitialise,
                      _allowBeingDestroyed)
};
