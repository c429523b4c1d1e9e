/*
 * Keeps a list of the active components and advances those that run in the animation phase; the
 * number of that frame tells `IsThrough` whether the phase has already had its turn.
 */
#include "runtime/animation/Animated.h"

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(Animated, Component)

namespace {

std::vector<Animated*> playing;
int64_t lastFrame = -1;

}  // namespace

const int Animated::_entered = (Game::InPhase(Phase::ANIMATION, AdvanceAll), 0);

void Animated::OnActivation() {
    if (!Application::IsUnseen() || !IsForTheEye()) playing.push_back(this);
}
void Animated::OnDeactivation() { std::erase(playing, this); }

bool Animated::IsThrough() { return lastFrame == Time::Frame(); }

void Animated::AdvanceAll() {
    // Set before the loop, so a clip begun by a handler inside it already counts as too late for
    // this frame.
    lastFrame = Time::Frame();
    static std::vector<Animated*> now;  // a clip's event may start and stop others; memory is freed after the frame
    now = playing;
    for (Animated* const animated : now)
        if (animated->IsRunning())
            Log::Guarded([&] { animated->Advance(animated->_isInRealTime ? Time::UnscaledDelta() : Time::Delta()); },
                         animated);
}
