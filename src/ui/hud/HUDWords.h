// Big words over the battle: what begins, turns and ends.
#pragma once

#include <string>

#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/RichLabel.h"

// Beside the screen whose words they are.
class HUDWords : public Component {
    DESCRIBED(HUDWords)
public:
    void Clear();
    // Whoever has gone ashore reads it there.
    void Show(const std::string& title, const std::string& subtitle) const;
    void ShowCurse(const std::string& message) const;

protected:
    void OnCreation() override;
    void EachFrame() override;

private:
    RectangleTransform& Place() const { return static_cast<RectangleTransform&>(_banner->transform()); }

    // Authored.
    Ref<Label> _title, _subtitle, _curseText;
    Ref<ClipPlayer> _banner, _curseBanner;

    float _height = 0;  // of the banner, as authored
};
