#include "ui/frontend/ScreenTrophyRoad_TrophyDelta.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ScreenTrophyRoad_TrophyDelta, Component, _canvasGroup, _transAnimOffset, _txtTrophyDelta, _goCup)

void ScreenTrophyRoad_TrophyDelta::OnCreation() {
    constexpr float Start = 80, Rise = 200;
    _transAnimOffset->Object().SetActive(false);
    _transAnimOffset->SetLocalPosition({0, Start, 0});
    _sequence.emplace()
        .Append(Tweens::MoveLocalY(_transAnimOffset, Start + Rise, 0.65f))
        .Append(Tweens::Fade(_canvasGroup, 0, 0.3f))
        .Pause();
}

void ScreenTrophyRoad_TrophyDelta::Shower(int deltaTrophies, Transform& marker) {
    constexpr int most = 8;
    constexpr float apart = 0.06f, duration = 0.5f, reach = 150, nearSize = 0.5f;
    constexpr Vec3 head{0, 120, 0};  // of the marker
    const bool isLoss = deltaTrophies < 0;
    const int cups = std::min(std::abs(deltaTrophies), most);
    for (int i = 0; i < cups; ++i) {
        const Vec3 afar{(float(i) - float(cups - 1) / 2) * reach, -560, 0};
        const float delay = apart * float(i);
        SceneObject& cup = *Clone(_goCup, &Object());
        cup.SetActive(true);
        cup.transform().SetLocalPosition(isLoss ? head : afar);
        cup.transform().SetLocalScale(Vec3::One() * (isLoss ? nearSize : 1));
        Tweens::Scale(cup, isLoss ? 1 : nearSize, duration).Delay(delay);
        Tweens::MoveLocal(cup, isLoss ? afar : head, duration)
            .Ease(isLoss ? Ease::InBack : Ease::InOutQuad)
            .Delay(delay)
            .OnEnd([isLoss, cup = Ref<SceneObject>(cup), marker = Ref<Transform>(marker)] {
                if (cup) Destroy(cup);
                if (!marker || isLoss) return;
                ScreenBaseProject<>::PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_TILEPLACE);
                marker->SetLocalScale(Vec3::One());
                Tweens::Stop(marker.Get());
                Tweens::PunchScale(marker, Vec3::One() * 0.12f, 0.2f, 2, 1);
            });
    }
}

void ScreenTrophyRoad_TrophyDelta::Animate(int deltaTrophies) {
    const bool isLoss = deltaTrophies < 0;
    _txtTrophyDelta->SetColour(isLoss ? COL_NEGATIVE_DELTA : COL_POSITIVE_DELTA);
    _txtTrophyDelta->SetText((isLoss ? "" : "+") + LocalisationFacade::Instance().PrintWhole(deltaTrophies));
    _transAnimOffset->Object().SetActive(true);
    _sequence->Restart();
}
