// What the player is told in words during a battle: large ones at big moments, small ones aside.
#pragma once

#include <optional>
#include <string>

#include "runtime/core/SceneObject.h"
#include "ui/hud/GameEventPanel.h"
#include "ui/hud/HUDAside.h"
#include "ui/hud/HUDFate.h"
#include "ui/hud/HUDHarm.h"
#include "ui/hud/HUDMoment.h"

class ScreenIslandHop;

// Beside the screen whose words they are. Counters and news make way for them.
class HUDWords : public Component {
    DESCRIBED(HUDWords)
public:
    // Real seconds from the player's last breath to his fate; the second one for whose end is that of the match.
    static constexpr float UNTIL_FATE = 2.2f, UNTIL_FATE_AT_END = 0.8f;

    void Clear();
    void EndMatch();                                                           // what was told of its end stays
    void GoOn();                                                               // each frame
    bool _pIsFateTold() const { return _fate && _fate->Object().IsActive(); }  // beside the steering pad

    bool _pIsTellingMoment() const { return _banner && _banner->IsPlaying(); }
    bool _pIsTellingAside() const { return _aside->Object().IsActive() && _aside->_pWords()->IsPlaying(); }
    void TellAside(const std::string& title, const std::string& subtitle, HUDAside::Line line = {}) const;
    void ShowMoment(const std::string& title, const std::string& subtitle);
    void ShowTurn(const std::string& title, const std::string& subtitle, bool isGood);
    void ShowShipSunk(const std::string& name);
    void ShowCurse(const std::string& message);
    // The largest words of all, whatever else is told.
    void ShowVictory(int sunk, int won, const std::string& standing);
    void ShowWinner(const std::string& name, const std::string& ownName, int ownPlace, int ownSunk);
    void ShowOutcome(const std::string& title, const std::string& standing);
    void ShowLastSunk(const std::string& story, eHarm by);
    void ShowOwnShipSunk(const std::string& story, const MatchDisplay::Foe& foe, eHarm by, eHarm worst,
                         bool isSecondOfMany);

private:
    bool HasRoom() const;
    ScreenIslandHop* Ashore() const;
    // How large words come: the clip that moves them, and how many times as large it makes each line at most.
    struct Style {
        const char* clip;
        float growthOfTitle, growthOfSubtitle;
    };
    static constexpr Style MOMENT{"Moment", 1.18f, 1}, FATE{"Fate", 1.18f, 1}, VICTORY{"Victory", 2.4f, 2.4f};
    bool IsPlaying(const Style& style) const;
    bool IsUnread() const;  // a moment
    void Play(const std::string& title, const std::string& subtitle, const Style& style);
    void Fit(const Ref<Label>& text, float growth) const;
    void ShowFate(const std::string& title, const std::string& subtitle, eMoment moment);
    void ShowUnderStory(eHarm by) const;
    void PlaceUnderStory() const;
    void TellOfCompany() const;
    void MakeWay() const;
    void StandBelowRemark() const;

    // Authored.
    Ref<Label> _title, _subtitle, _curseText;
    Ref<ClipPlayer> _banner, _curseBanner;
    Ref<HUDHarm> _sunkBy;  // with the banner: what has sunk the player's ship
    Ref<HUDAside> _aside;
    Ref<HUDMoment> _moment;
    Ref<HUDFate> _fate;
    Ref<SceneObject> _feast;                      // for the winner
    Ref<CanvasGroup> _countersGroup, _newsGroup;  // they make way for big words
    Ref<GameEventPanel> _news;

    static constexpr double LATE = 4;  // seconds: then a turn is no news any more
    struct Moment {
        std::string title, subtitle;
    };
    std::optional<Moment> _next;  // it waits until the player's own deed is read
    bool _tellsOfDeed = false;

    static constexpr double IN_A_ROW = 10;  // seconds from one ship that the player has sunk to the next
    int _inARow = 0;
    double _lastSunkAt = 0;
    std::string _lastSunk;  // his name
};
