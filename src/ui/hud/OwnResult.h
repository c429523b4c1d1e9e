// How the player did, at a glance: his place, what he scored himself, and what it brought.
#pragma once

#include <optional>
#include <vector>

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

struct GameTypeConfig;

class OwnResult : public Component {
    DESCRIBED(OwnResult)
public:
    struct Result {
        int place = 0;  // from 1, as in his list
        std::string score;
        int trophies = 0;            // negative: lost
        std::optional<Colour> team;  // its colour
        int sunk = 0;                // ships
    };
    void Show(const Result& result, const GameTypeConfig& game) const;

private:
    // Authored.
    Ref<Label> _txtPlace, _txtScore, _txtTrophies;
    Ref<Image> _imgScoreIcon;
    Ref<SceneObject> _goTrophies;     // hidden when there are none
    std::vector<Ref<Image>> _plates;  // as his team, or golden
    Colour _colourOfGain, _colourOfLoss, _gold;
};
