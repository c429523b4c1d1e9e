/*
 * Writes messages into two banners and plays the clip of the one concerned from its start. Show
 * may hand its words to the screen ashore, while ShowCurse uses its own banner in any case.
 * Meanwhile EachFrame slides the main banner between its authored height and a lower one.
 */
#include "ui/hud/HUDWords.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/screens/ScreenBase.h"
#include "runtime/core/Time.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(HUDWords, Component, _title, _subtitle, _curseText, _banner, _curseBanner)

static void Replay(const Ref<ClipPlayer>& player) {
    if (!player) return;
    player->Object().SetActive(true);
    // Stopped first, so that a message arriving during the last one gets the whole clip.
    player->Stop();
    player->Play("Moment");
}

void HUDWords::OnCreation() { _height = Place().AnchoredPosition().y; }

// The name of whoever makes a remark would hide them.
void HUDWords::EachFrame() {
    constexpr float Lower = 44, Speed = 400;  // per second
    const auto& popup = ScreenLayerCharacterPopup::_pInstance();
    // The 44 units take 0.11 seconds at this speed, down as well as up.
    const float height = popup && popup->_pMakesRemark() ? _height - Lower : _height;
    Place().SetAnchoredPosition({0, MoveTowards(Place().AnchoredPosition().y, height, Speed * Time::Delta())});
}

void HUDWords::Clear() {
    for (const auto& words : {_banner, _curseBanner}) Extensions::Show(words, false);
}

void HUDWords::Show(const std::string& title, const std::string& subtitle) const {
    const auto& ashore = ScreenIslandHop::_pInstance();
    if (!Object().Get<ScreenBase>()->_pIsShowing() && ashore && ashore->_pIsShowing())
        return ashore->ShowBannerMessage(title, subtitle);
    Extensions::Write(_title, title);
    Extensions::Write(_subtitle, subtitle);
    Replay(_banner);
}

void HUDWords::ShowCurse(const std::string& message) const {
    Extensions::Write(_curseText, message);
    Replay(_curseBanner);
}
