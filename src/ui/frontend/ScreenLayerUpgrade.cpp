/*
 * Celebrates an upgrade that is already paid for; nothing here changes the profile. Configure
 * hands over the object, both levels and the shards before payment, and must run before the screen
 * is shown, because OnShowScreen starts the Celebrate routine that reads them. The routine goes
 * from the old values through a count to the new level and a banner, then waits for input. Close
 * refreshes the info screen and plays _leave, whose end calls EndFlow.
 */
#include "ui/frontend/ScreenLayerUpgrade.h"

#include "engine/core/Extensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "progression/eStat.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"

DESCRIBE(ScreenLayerUpgrade, ScreenBaseProject<ScreenLayerUpgrade>, _txtName, _imgMainImage, _imgMainImageFlash,
         _transArrow, _txtStat_Speed, _txtStatAddition_Speed, _txtStat_Damage, _txtStatAddition_Damage, _txtStat_Health,
         _txtStatAddition_Health, _sliderShardsBar, _txtLevel, _txtLevelAddition, _txtShards, _txtUpgraded, _transLevel,
         _goShardCard, _transLevelBadgeGlint, _transStats, _bg, _txtUpgradedCanvas, _imgGeneralGlow, _imgLightRays,
         _imgLevelBadge, _pfxConfettiBlast, _goContinueBtn)

namespace {

constexpr float SecondsOfCounting = 1.5f;

void SetOpacity(Image& image, float alpha) { image.SetColour(Extensions::SetAlpha(image.GetColour(), alpha)); }

}  // namespace

void ScreenLayerUpgrade::Configure(const Ref<LoadoutObject>& object, int levelFrom, int levelTo, int shardsCurrent) {
    _loadoutObject = object;
    _levelFrom = levelFrom, _levelTo = levelTo, _shardsCurrent = shardsCurrent;
    _txtLevel->SetText(ToText(levelFrom));
    _txtName->SetText(LocalisationFacade::Instance().InCapitals(object->_pDisplayNameLocalised()));
    _imgMainImage->SetTexture(object->_pTextureFull());
    _imgLevelBadge->SetSprite(GameData::_pInstance()->GetLevelBadge(object->_pRarity()));
}

// Priced by the old level, as the payment in OnBtnUpgrade was.
int ScreenLayerUpgrade::ShardsToPay() const {
    return GameData::_pInstance()->GetShardsRequiredToUpgradePowerLevel(_levelFrom);
}

std::array<ScreenLayerUpgrade::Stat, 3> ScreenLayerUpgrade::Stats() const {
    const auto stat = [this](eStat type, const Ref<Label>& value, const Ref<Label>& addition) {
        // Asked for by level, since the profile has already gone up. Rounding both ends gives
        // whole gains, in step with the figures on the info screen.
        return Stat{value, addition, std::round(_loadoutObject->GetStat(type, _levelFrom)),
                    std::round(_loadoutObject->GetStat(type, _levelTo))};
    };
    return {stat(eStat::SPEED, _txtStat_Speed, _txtStatAddition_Speed),
            stat(eStat::DAMAGE, _txtStat_Damage, _txtStatAddition_Damage),
            stat(eStat::HEALTH, _txtStat_Health, _txtStatAddition_Health)};
}

// ---- coming and going ----

void ScreenLayerUpgrade::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    SetOpacity(*_imgGeneralGlow, 0);
    _imgMainImageFlash->SetAlpha(0);
    // Built once and restarted for each card that arrives. Complete puts it at its end, full size
    // and no flash, until then.
    _pulseMainImage.emplace()
        .Append(Tweens::Scale(_imgMainImage, 1, 0.2f).Ease(Ease::OutQuad).From(Vec3::One() * 1.1f))
        .Join(Tweens::Fade(_imgMainImageFlash, 0, 0.2f).Ease(Ease::OutQuad).From(1))
        .Complete();

    constexpr float aside = 2000;
    // Built paused and reused: Close restarts it and OnShowScreen rewinds it. The moves are
    // relative, so each part slides 2000 units from its own place, the picture one way and the
    // bar, stats and name the other.
    _leave.emplace()
        .Append(Tweens::MoveLocalX(_imgMainImage, -aside, 0.2f).Relative())
        .Join(Tweens::MoveLocalX(_sliderShardsBar, aside, 0.2f).Relative())
        .Join(Tweens::MoveLocalX(_transStats, aside, 0.2f).Relative())
        .Join(Tweens::MoveLocalX(_txtName, aside, 0.2f).Relative())
        .Join(Tweens::Fade(_txtUpgradedCanvas, 0, 0.2f))
        .Join(Tweens::Fade(_bg, 0, 0.25f))
        .OnEnd([this] { EndFlow(); })
        .Pause();
}

void ScreenLayerUpgrade::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _leave->Rewind();  // everything that went aside is back
    _txtUpgradedCanvas->SetAlpha(1);
    _imgMainImageFlash->Object().SetActive(true);
    _imgGeneralGlow->Object().SetActive(true);
    // Cleared before the routine starts, as a flag left from the last visit would end its wait for
    // input and make Close return at once.
    _isClosing = false;
    _goContinueBtn->SetActive(false);
    Start(Celebrate());
}

void ScreenLayerUpgrade::Close() {
    // Close may be called before Celebrate reaches its own call; the later one must not restart
    // _leave.
    if (std::exchange(_isClosing, true)) return;
    if (const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance()) info->SetUpUpgradeContent();
    _goContinueBtn->SetActive(false);
    _leave->Restart();
}

// ---- the celebration ----

Routine ScreenLayerUpgrade::Celebrate() {
    ShowBefore();
    // Real seconds here and the unscaled delta below keep the pace independent of the game's time
    // scale.
    co_await RealSeconds(0.5f);
    ShowGains();
    co_await RealSeconds(0.75f);
    float untilNextCard = 0;
    for (float time = 0; time < SecondsOfCounting;) {
        // Cut off at the full time so that the last ShowCount gets exactly 1.5 and ends on the
        // final values: 1.49 plus a frame of 0.03 becomes 1.5, not 1.52.
        time = std::min(time + Time::UnscaledDelta(), SecondsOfCounting);
        untilNextCard -= Time::UnscaledDelta();
        if (untilNextCard <= 0) {
            untilNextCard = 1 / CARD_PARTICLES_PER_SEC;
            SpawnCardParticle();
        }
        ShowCount(time);
        co_await NextFrame();
    }
    ShowNewLevel();
    co_await RealSeconds(0.75f);
    ShowBanner();
    do {
        _goContinueBtn->SetActive(true);
        co_await NextFrame();
    } while (!Input::AnyHeld() && !_isClosing);
    Close();
}

void ScreenLayerUpgrade::ShowBefore() {
    for (const Stat& stat : Stats()) {
        SetStatValue(*stat.value, stat.from, *stat.addition, stat.to - stat.from);
        stat.addition->transform().SetLocalScale({});
    }
    SetShardsBar(float(_shardsCurrent), float(ShardsToPay()));
    _txtLevelAddition->SetText("+1");
    _txtUpgraded->Object().SetActive(false);
    SetOpacity(*_imgGeneralGlow, 0);
    // Glow and rays stay off until OnCardArrived switches them on, though ShowCount already sets
    // their strength and width.
    _imgGeneralGlow->Object().SetActive(false);
    SetOpacity(*_imgLightRays, 1);
    _imgLightRays->Object().SetActive(false);
    _transArrow->Object().SetActive(true);
    _transArrow->SetLocalScale({});
}

void ScreenLayerUpgrade::ShowGains() {
    float delay = 0;
    const auto pop = [&](Tweens::Target target) {
        Tweens::Scale(target, 1, 0.3f).Ease(Ease::OutBack).Overshoot(10).Delay(delay);
        // Each part starts 0.05 after the one before, so the last runs from 0.15 to 0.45. That is
        // over before the 0.75 wait ends and ShowCount sets the same scales itself.
        delay += 0.05f;
    };
    pop(_transArrow);
    pop(_txtStatAddition_Speed);
    pop(_txtStatAddition_Damage);
    pop(_txtStatAddition_Health);
}

void ScreenLayerUpgrade::ShowCount(float time) {
    constexpr float pulsesPerSecond = 12;
    const float share = time / SecondsOfCounting, pulse = pulsesPerSecond * time;
    // Each pulse jumps to 1.2 and falls back towards 1, twelve times a second. At 0.125 seconds
    // pulse is 1.5, its fraction 0.5 and the scale 1.1; at the end it rests at exactly 1.
    const Vec3 scale = Vec3::One() * (share < 1 ? 1.2f - 0.2f * (pulse - std::floor(pulse)) : 1);
    _transArrow->SetLocalScale(scale);
    for (const Stat& stat : Stats()) {
        // What the value gains the addition loses: from 10 to 14, a quarter of the way shows 11
        // and +3.
        SetStatValue(*stat.value, Lerp(stat.from, stat.to, share), *stat.addition, (1 - share) * (stat.to - stat.from));
        stat.value->transform().SetLocalScale(scale);
        stat.addition->transform().SetLocalScale(scale);
    }
    // Counts down only what the upgrade cost. With 25 shards and 20 to pay it ends at 5, and the
    // bar at 0.25 of the old requirement.
    SetShardsBar(float(_shardsCurrent) - float(ShardsToPay()) * share, float(ShardsToPay()));
    SetOpacity(*_imgGeneralGlow, 0.5f * share);
    Transform& rays = _imgLightRays->transform();
    // Only the width grows, up to 1.5; ShowNewLevel widens it on to 2 while the rays fade.
    rays.SetLocalScale({1.5f * share, rays.LocalScale().y, 1});
}

void ScreenLayerUpgrade::ShowNewLevel() {
    for (const Stat& stat : Stats()) stat.addition->SetText("");
    _txtLevelAddition->SetText("");
    _transArrow->Object().SetActive(false);
    Tweens::Fade(_imgGeneralGlow, 0, 1).Ease(Ease::InOutQuad);
    Tweens::Fade(_imgLightRays, 0, 0.35f);
    Tweens::ScaleX(_imgLightRays, 2, 0.35f);
    _txtLevel->SetText(ToText(_levelTo));
    Tweens::PunchScale(_transLevel, Vec3::One() * 1.3f, 0.4f, 0, 0);
    Tweens::PunchScale(_txtLevel, Vec3::One() * 1.1f, 0.4f, 0, 0).Delay(0.1f);
    // Put back to its start each time, since the last visit left it at 150.
    _transLevelBadgeGlint->SetLocalPosition({-150, 0, 0});
    Tweens::MoveLocalX(_transLevelBadgeGlint, 150, 0.5f).Delay(0.5f);
    PlayGuiSound(eGuiSounds::GUI_UPGRADE);
}

void ScreenLayerUpgrade::ShowBanner() {
    _pfxConfettiBlast->Play();
    _txtUpgraded->Object().SetActive(true);
    _txtUpgraded->transform().SetLocalScale(Vec3::One() * 3);
    Tweens::Scale(_txtUpgraded, 1, 0.2f).Ease(Ease::InOutQuad);
}

void ScreenLayerUpgrade::SetStatValue(Label& txtActual, float valueActual, Label& txtAddition,
                                      float valueAddition) const {
    txtActual.SetText(Format("{0:0}", valueActual));
    txtAddition.SetText(Format("+{0:0}", valueAddition));
}

void ScreenLayerUpgrade::SetShardsBar(float current, float total) {
    _sliderShardsBar->SetValue(total > 0 ? current / total : 0);
    _txtShards->SetText(Format("{0:0}", current));
}

// ---- shards on their way into the picture ----

void ScreenLayerUpgrade::SpawnCardParticle() {
    // The template stays for the next card; the clone is destroyed in OnCardArrived.
    const Ref<SceneObject> card = Clone(_goShardCard, _goShardCard->Parent());
    card->SetActive(true);
    Tweens::MoveWorld(card, _imgMainImage->transform().Position(), 0.3f)
        .OnEnd({this, &ScreenLayerUpgrade::OnCardArrived, card});
}

void ScreenLayerUpgrade::OnCardArrived(Ref<SceneObject> card) {
    Destroy(card);
    _imgLightRays->Object().SetActive(true);
    _imgGeneralGlow->Object().SetActive(true);
    _pulseMainImage->Restart();
    PlayGuiSound(eGuiSounds::GUI_TEXT_ENTRY);
}
