// A reference that does not hold its target alive.
#pragma once

#include "runtime/core/Referable.h"

template <class T>
class NullableWeakRef {
public:
    T* _pTarget() const { return _ref.Get(); }  // none once the target is gone
    void _pTarget(T* target) { _ref = target; }

private:
    Ref<T> _ref;
};
