// Static state that begins anew with each start of the game.
#pragma once

#include "runtime/core/Game.h"

template <class T>
class OfRun {
public:
    operator T() const { return _run == Game::Starts() ? _value : T(); }
    OfRun& operator=(T value) {
        _value = std::move(value);
        _run = Game::Starts();
        return *this;
    }

private:
    T _value{};
    int _run = 0;
};
