/*
 * Saves sheets of runners on a test course, stepping the game in sixtieths of a second so that the
 * motion doesn't depend on how fast the machine draws. ShowOne feeds a fixed script of joystick,
 * jumps and a shove to a single runner; ShowRace lets bots run and follows one of them.
 */
#include "gallery/Runners.h"

#include "PictureSheet.h"
#include "race/TestCourse.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Window.h"

// One who runs, turns, jumps twice and is pushed, from near by.
int Runners::ShowOne(const std::string& picture) {
    if (!Window::OpenHidden({400, 300})) return 1;
    TestRace race;
    TestRace::Build({0, 1, 0}, {80, 1, 80});
    ActorLogicCharacter& runner = race.LaunchPlayer({0, 1.5f, 0});
    CharacterController& input = *runner._pInput();
    PictureSheet sheet(6, 6, 400, 300);
    for (int i = 0; !sheet.IsFull(); ++i) {
        // The script goes by picture, eight a second: stand for 2, run right for 5, turn back for
        // 2, run right again up to picture 32, then stand. Jump is pressed for one picture at 11
        // and held for three from 19.
        input._pWorldSpaceJoystick(i < 2 || i > 32 ? Vec2() : i < 7 ? Vec2{1, 0} : i < 9 ? Vec2{-1, 0} : Vec2{1, 0.2f});
        input._pJumpPressed(i == 11 || (i > 18 && i < 22));
        if (i == 27) runner.SetVelocity({9, 3, 0});
        for (const double end = Time::Now() + 1 / 8.; Time::Now() < end;) {
            Game::Step(1 / 60.f);
            const Vec3 at = runner._pActorVisCharacter()->_pPosition() + Vec3{0, 0.8f, 0};
            Camera::Main()->transform().SetPose(at + Vec3{0.4f, 0.9f, -3.6f}, Quat::Look(Vec3{-0.4f, -0.8f, 3.6f}));
        }
        sheet.Add();
    }
    return sheet.Save(picture) ? 0 : 1;
}

int Runners::ShowRace(const std::string& picture, float seconds, int place) {
    if (!Window::OpenHidden({480, 270})) return 1;
    TestRace race;
    const TestCourse course(race);
    std::vector<Ref<ActorLogicCharacter>> runners = course.LaunchAll();
    TestRace::Run(seconds);
    // The course runs along z, so the greatest z comes first and place 0 is the leader.
    std::ranges::sort(runners, std::greater(), [](const auto& runner) { return runner->_pPosition().z; });
    // The place wraps round: with 8 runners, 9 means the second.
    const ActorLogicCharacter& followed = *runners[size_t(place) % runners.size()];
    Transform& camera = Camera::Main()->transform();
    PictureSheet sheet(5, 6, 480, 270);
    Vec3 at = followed._pPosition();
    while (!sheet.IsFull()) {
        for (const double end = Time::Now() + 1 / 6.; Time::Now() < end; Game::Step(1 / 60.f)) {
            // A fifth of the remaining way in each step smooths out the runner's jolts.
            at = Lerp(at, followed._pPosition(), 0.2f);
            camera.SetPose(at + Vec3{5, 3.2f, -2.5f}, Quat::Look(Vec3{-5, -2.4f, 2.5f}));
        }
        sheet.Add();
    }
    return sheet.Save(picture) ? 0 : 1;
}
