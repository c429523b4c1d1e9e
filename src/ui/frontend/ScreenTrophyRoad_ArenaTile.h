// A sea on the trophy road, with its part of the way.
#pragma once

#include <optional>

#include "progression/Arena.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/animation/Tween.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

// A component for one Arena on the road. Its owner hands over the arena, the locked state and the
// fill of the bar in separate calls, and can read back the lock and the transform of the bar. The
// images, labels and groups are authored, while the arena, its trophy data and the two tween
// sequences belong to the running game.
class ScreenTrophyRoad_ArenaTile : public Component {
    DESCRIBED(ScreenTrophyRoad_ArenaTile)
public:
    static constexpr Colour COLOR_DIMMED{0.5f, 0.5f, 0.5f, 1};

    void SetArena(const Ref<Arena>& arena);
    void SetLockedState(bool locked, bool animate);  // animated: the padlock bursts
    void SetBarNormFill(float normFill);
    void PingAnimation();

    bool _pIsLocked() const { return __pIsLocked; }
    const Ref<RectangleTransform>& _pTransBar() const { return _transBar; }

    void OnCreation() override;
    void OnActivation() override;

private:
    void WriteTexts() const;

    // authored
    Ref<Transform> _transMainTile;
    Ref<Image> _imgLogo, _imgPreview;
    Ref<Label> _txtName, _txtTrophies;
    Ref<CanvasGroup> _cgTrophies;
    std::vector<Ref<Graphic>> _graphicsToDimIfLocked;
    Ref<CanvasGroup> _cgPadlock;
    Ref<SceneObject> _goBarSection_CapLeft, _goBarSection_Middle, _goBarSection_CapRight;
    Ref<Image> _imgBarSectionFill_CapLeft, _imgBarSectionFill_Middle, _imgBarSectionFill_CapRight,
        _imgBarSectionFill_Marker;
    Ref<RectangleTransform> _transBar;
    Ref<SceneObject> _goConnector;
    Ref<CanvasGroup> _cgGlow;
    Ref<Transform> _transShimmer;

    Ref<Arena> _arena;
    ControllerTrophyRoad::TrophyLevelData _trophyRoadData;
    // Both are empty until they are emplaced, so test them before use: dereferencing an empty
    // optional is undefined.
    std::optional<Sequence> _unlockSequence, _pingSequence;
    // _pIsLocked() answers false until something sets this.
    bool __pIsLocked = false;
};
