// Not built yet: shows where the finger steers to.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class DPadSea : public Referable {
public:
    static Ref<DPadSea> _pInstance() { return nullptr; }

    void _pStartScreenpos(Vec2 /*place*/) {}
    void _inputVec(Vec2 /*direction*/) {}
};
