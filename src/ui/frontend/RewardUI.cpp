/*
 * Shows one reward as a tile and animates how it arrives and leaves. SetRewardData comes first: it
 * picks the symbols and stores _playPulse, which later decides whether the landing is celebrated.
 * AnimateIn hides the tile, and Land brings it in after the delay with flash, sound and a number
 * that counts up. A new unlock can instead arrive large at a given place on the screen, on a
 * canvas of its own above the rest. MoveToNormalPosAndScale then takes it to its place among the
 * tiles and gives that canvas up.
 */
#include "ui/frontend/RewardUI.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/interface/LayoutGroup.h"

DESCRIBE(RewardUI, Component, _goAnimRoot, _goTrophy, _goCoins, _goShard, _goShardSmall, _portraits, _cgFlash,
         _imgFlash, _txtAmount, _goCharacterCard, _characterCard, _pfxExplosion, _pfxCardPulse, _goLightAnim, _imgTile,
         _spriteWon, _spriteLost, _pfxConfetti)

using eGuiSounds = ScreenBaseProject<>::eGuiSounds;

// ---- what it shows ----

bool RewardUI::IsNewUnlock() const {
    return _rewardData._type == eRewardType::SHIP || _rewardData._type == eRewardType::CREW;
}

void RewardUI::SetRewardData(const Reward& reward) {
    _rewardData = reward;
    _playPulse = IsNewUnlock();
    _goLightAnim->SetActive(false);
    const bool isShard = reward._type == eRewardType::SHIP_SHARD || reward._type == eRewardType::CREW_SHARD;
    // A shard without an id belongs to nobody: nothing is looked up, no error is logged, and only
    // _goShard is shown.
    const bool isOfSomebody = _playPulse || (isShard && !reward._subIdString.empty());
    const Ref<LoadoutObject> object =
        isOfSomebody ? GameData::_pInstance()->GetLoadoutObjectDataByInternalId(reward._subIdString) : nullptr;
    // Goes on after the error; the tests for object below keep card and portrait hidden.
    if (isOfSomebody && !object) Log::Error(Format("Nobody is called \"{0}\", but won", reward._subIdString), this);

    ShowWhetherLost(reward._value < 0);
    _goCoins->SetActive(reward._type == eRewardType::CURRENCY_SOFT_GOLD);
    _goTrophy->SetActive(reward._type == eRewardType::TROPHY);
    _goShard->SetActive(isShard);
    _goShardSmall->SetActive(isShard && isOfSomebody);
    _goCharacterCard->SetActive(_playPulse && object);
    if (_playPulse && object) _characterCard->SetLoadoutObject(object);
    _portraits->Object().SetActive(isShard && object);
    if (isShard && object) _portraits->SetLoadoutObject(object);
    // An unlock is shown by its card alone, without a number.
    _txtAmount->Object().SetActive(!_playPulse);
    ShowAmount(reward._pValueMultiplied());
}

// Nobody takes what he has lost for a prize.
void RewardUI::ShowWhetherLost(bool isLost) {
    // Both cases are set in full here and below, so a tile that is used again loses the look of
    // its former reward.
    _imgTile->SetSprite(isLost ? _spriteLost : _spriteWon);
    // Land reads this scale as the one to settle at, so a lost reward stays smaller after the
    // landing too.
    _goAnimRoot->transform().SetLocalScale(Vec3::One() * (isLost ? 0.8f : 1));
    _goTrophy->transform().SetLocalRotation(Quat::FromEuler({0, 0, isLost ? -24.f : 0.f}));
    _goTrophy->Get<Image>()->SetColour(isLost ? Colour{0.62f, 0.7f, 0.8f, 1} : Colour{1, 1, 1, 1});
}

void RewardUI::ShowAmount(float amount) {
    _txtAmount->SetText(LocalisationFacade::Instance().PrintWhole(amount));
    _txtAmount->SetColour(_rewardData._value < 0 ? Colour{1, 0.36f, 0.32f, 1} : Colour{1, 1, 1, 1});
}
void RewardUI::ArrangeAmount() { LayoutGroup::RebuildLayout(*_txtAmount->transform().Parent()); }
void RewardUI::OnActivation() { ArrangeAmount(); }

Routine RewardUI::CountUp() {
    constexpr float duration = 0.35f, first = 0.4f;  // never from zero: the tile is largest then
    const float amount = _rewardData._pValueMultiplied();
    for (float time = 0; time < duration; time += Time::Delta()) {
        // An amount of 50 starts at 20 and stands at 35 after half the time. Rounding up keeps a
        // small prize from showing as 0: 1 starts at 0.4 and is shown as 1.
        ShowAmount(std::ceil(amount * Lerp(first, 1, time / duration)));
        co_await NextFrame();
    }
    // Replaces the last rounded step by the true amount.
    ShowAmount(amount);
}

// ---- how it arrives and leaves ----

void RewardUI::PrepareToAnimateIn() { _goAnimRoot->SetActive(false); }

void RewardUI::AnimateIn(float delay) {
    PrepareToAnimateIn();
    _imgFlash->SetColour({});
    // Only _goAnimRoot is hidden meanwhile; the tile's own object is left as it is.
    Extensions::DoWithDelay(*this, delay, {this, &RewardUI::Land});
}

void RewardUI::Land() {
    Transform& root = _goAnimRoot->transform();
    // Whatever scale was set before is the goal: 0.8 for a lost reward jumps to 1.2 and shrinks
    // back to 0.8. It has to be read before the next line enlarges it.
    const Vec3 scale = root.LocalScale();
    root.SetLocalScale(scale * 1.5f);  // more would push the first one over the edge
    _cgFlash->SetAlpha(1);
    _goAnimRoot->SetActive(true);
    Start(CountUp());
    ArrangeAmount();
    ScreenBaseProject<>::PlayGuiSound(eGuiSounds::GUI_TILEPLACE);
    _pfxExplosion->Play();
    if (_playPulse) Celebrate();
    // Shrinking and flash begin together; the flash takes 0.1 seconds longer to fade.
    Sequence()
        .Append(Tweens::Scale(root, scale, 0.2f).Ease(Ease::OutQuad))
        .Join(Tweens::Fade(_cgFlash, 0, 0.3f).Ease(Ease::OutQuart));
}

void RewardUI::Celebrate() {
    _pfxCardPulse->Play();
    _goLightAnim->SetActive(true);
    const Ref<LoadoutObject>& object = _characterCard->_pLoadoutObject();
    // The pulse and the light go with any unlock, the confetti only from UNCOMMON upwards.
    if (object && object->_pRarity() >= eLoadoutObjectRarity::UNCOMMON) _pfxConfetti->Play();
}

void RewardUI::AnimateOut(float delay, Callback<void()> onComplete) {
    // Moves only the animated root, so the tile itself keeps its place in the layout.
    Tweens::MoveLocalY(_goAnimRoot, 500, 0.15f).Ease(Ease::InQuad).Delay(delay).OnEnd(std::move(onComplete));
}

void RewardUI::AnimateIn_NewItemUnlocked(Vec2 screenSpaceStartPos, float size) {
    _pRenderOnTop(true);
    Transform& root = _goAnimRoot->transform();
    // As large as that on the screen, however the tiles are scaled.
    const float scale = Canvas::Of(*this)->Root().transform().WorldScale().x / transform().WorldScale().x;
    // The ratio undoes the scale of the tile's parents: with the canvas at 0.01 and the tile at
    // 0.005 it is 2, so a size of 1 gives a local scale of 5.
    root.SetLocalScale(Vec3::One() * 2.5f * size * scale);
    Extensions::SetScreenSpacePos(root, screenSpaceStartPos);
    const Vec3 place = root.LocalPosition();
    // Placing by screen position may leave a depth of its own; 0 puts the root back into the plane
    // of the tile.
    root.SetLocalPosition({place.x, place.y, 0});
    // Comes after the scaling, since Land takes the present scale as its goal, and before the
    // flash is coloured, since AnimateIn resets that colour.
    AnimateIn(0);
    _imgFlash->SetColour({1, 0.91f, 0.66f});
}

void RewardUI::MoveToNormalPosAndScale(float duration) {
    // Undoes both changes of AnimateIn_NewItemUnlocked: the root returns to the tile's origin and
    // to scale 1.
    Sequence()
        .Append(Tweens::MoveLocal(_goAnimRoot, {}, duration))
        .Join(Tweens::Scale(_goAnimRoot, 1, duration))
        .OnEnd([tile = Ref<RewardUI>(this)] {
            // The tile may be gone before the move ends, so it is held as a Ref and tested. Until
            // then it stays on top, or it would slip under its neighbours on the way.
            if (tile) tile->_pRenderOnTop(false);
        });
}

void RewardUI::_pRenderOnTop(bool on) {
    // The canvas itself is the record of the state, so a repeated call neither adds a second one
    // nor destroys anything.
    if (on == bool(_renderOnTopCanvas)) return;
    if (on) {
        _renderOnTopCanvas = Object().Add<Canvas>();
        // One below the common buttons, which therefore stay in front of the tile.
        _renderOnTopCanvas->SetSortingOrder(int(eScreenDepth::COMMON_BUTTONS) - 1);
    } else {
        Destroy(_renderOnTopCanvas);
        // Cleared at once, so the test above sees the tile as off and a later call can add a new
        // canvas.
        _renderOnTopCanvas = nullptr;
    }
}
