// The hand of a player: it touches what is on the screen, and waits for what comes.
#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ViewExtensions.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RayCaster.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/frontend/ScreenTitleLogin.h"

class Hand {
public:
    // Until it is so; false when it is not within that time of the game.
    static bool Wait(float seconds, const std::function<bool()>& isSo) {
        for (const double end = Time::Now() + seconds; !isSo(); Game::Step())
            if (Time::Now() > end) return false;
        return true;
    }
    template <class T>
    static bool IsUp() {
        const auto& screen = ScreenBaseProject<T>::_pInstance();
        return screen && screen->_pIsShowing() && !screen->_pIsTweening();
    }
    template <class T>
    static bool WaitFor(float seconds = 10) {
        return Wait(seconds, [] { return IsUp<T>(); });
    }

    // From the start of the game; false when it does not lead there.
    static bool GoHome() {
        return WaitFor<ScreenTitleLogin>(20) && Wait(30, [] {
                   if (!IsUp<ScreenPlayerHome>() && !Tap("Back")) Input::InjectTap({300, 300});
                   Game::RunFor(0.3f);
                   return IsUp<ScreenPlayerHome>();
               });
    }
    // From the end of a battle, past the news of the trophy road.
    static bool ComeHome(float seconds) {
        return Wait(seconds, [] { return IsUp<ScreenPlayerHome>() || (Tap("Back"), false); });
    }
    // The game once more.
    static bool Restart() {
        Game::Stop();
        Game::Start();
        return GoHome();
    }

    static void Tap(const Component& element) {
        Input::InjectTap(Extensions::GetScreenSpaceRect(*element.Object().Get<RectangleTransform>()).Centre());
        Game::RunFor(0.1f);
    }
    static bool Tap(const std::string& name) {
        const std::optional<Vec2> place = Find(name);
        if (!place) return false;
        Input::InjectTap(*place);
        Game::RunFor(0.1f);
        return true;
    }
    // The middle of an element on the screen, if nothing else covers it.
    static std::optional<Vec2> Reach(const RectangleTransform& element) {
        const Vec2 middle = Extensions::GetScreenSpaceRect(element).Centre();
        if (!Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(middle)) return std::nullopt;
        const auto hits = RayCaster::Cast(middle);
        const bool isFree = !hits.empty() && hits.front().object->transform().IsBelow(element);
        return isFree ? std::optional(middle) : std::nullopt;
    }
    static void GoBack() {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
    }
    static bool Sees(const std::string& name) { return Find(name).has_value(); }
    // As a person does: presses each of these buttons 0.7 s after it has come, until it is so. Where none comes for as
    // long as he has patience, he taps the middle of the screen: what takes long can be hurried.
    static bool GoOn(
        const std::vector<std::string>& buttons, float seconds, const std::function<bool()>& isSo,
        const std::function<void()>& step = [] { Game::Step(); }, double patience = 5) {
        double seen = 0, lastSeen = Time::Now();
        for (const double end = Time::Now() + seconds; !isSo(); step()) {
            if (Time::Now() > end) return false;
            const auto button = std::ranges::find_if(buttons, &Hand::Sees);
            if (button != buttons.end()) lastSeen = Time::Now();
            else if (Time::Now() > lastSeen + patience) {
                lastSeen = Time::Now();
                Input::InjectTap({float(Screen::Width()) / 2, float(Screen::Height()) / 2});
            }
            if (button == buttons.end()) seen = 0;
            else if (seen == 0) seen = Time::Now();
            else if (Time::Now() - seen >= 0.7) Tap(*button), seen = 0;
        }
        return true;
    }

private:
    static std::optional<Vec2> Find(const std::string& name) {
        for (const RectangleTransform* element : SceneObject::FindAll<RectangleTransform>())
            if (element->Object().Name == name)
                if (const auto place = Reach(*element)) return place;
        return std::nullopt;
    }
};
