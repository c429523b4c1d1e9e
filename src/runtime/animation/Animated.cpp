#include "runtime/animation/Animated.h"

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(Animated, Component)

namespace {

std::vector<Ref<Animated>> playing;

}  // namespace

const int Animated::_entered = (Game::InPhase(Phase::ANIMATION, AdvanceAll), 0);

void Animated::OnActivation() { playing.emplace_back(this); }
void Animated::OnDeactivation() { std::erase(playing, this); }

void Animated::AdvanceAll() {
    for (const auto& animated : std::vector(playing))
        if (animated && animated->IsRunning())
            Log::Guarded([&] { animated->Advance(animated->_isInRealTime ? Time::UnscaledDelta() : Time::Delta()); },
                         animated.Get());
}
