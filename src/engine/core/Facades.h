// One instance for each type, registered by itself.
#pragma once

#include "runtime/core/Log.h"
#include "runtime/core/Referable.h"
#include "runtime/core/Type.h"

template <class T>
class Facades {
public:
    // The newer instance wins, with a warning. None empties the place.
    static void Register(Ref<T> instance) {
        if (instance && _instance)
            Log::Warning("Overwritten pre-existing singleton reference for " + Type::NameOf(typeid(T)));
        _instance = std::move(instance);
    }
    static const Ref<T>& Instance() { return _instance; }

private:
    static inline Ref<T> _instance;
};

namespace TovakEngine {

// Holds one instance that is only taken out by who put it in.
template <class T>
class Singleton {
public:
    const Ref<T>& _pInstance() const { return _instance; }
    // Sets an empty holder; none empties it.
    void _pInstance(const Ref<T>& instance) {
        if (instance) Set(instance);
        else Unset(_instance);
    }
    bool _pExists() const { return bool(_instance); }

    bool Set(const Ref<T>& instance) { return Set(_instance, instance); }
    bool Unset(const Ref<T>& instance) { return Unset(_instance, instance); }

    static bool Set(Ref<T>& slot, const Ref<T>& instance) {
        if (!instance || slot) return false;
        slot = instance;
        return true;
    }
    static bool Unset(Ref<T>& slot, const Ref<T>& instance) {
        if (!instance || !(instance == slot)) return false;
        slot = nullptr;
        return true;
    }

private:
    Ref<T> _instance;
};

}  // namespace TovakEngine
