// Clings to the edge of its container while its target is out of sight.
#pragma once

#include "actors/IOffscreenMarkerTarget.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"

class HUDOffScreenMarker : public Component {
    DESCRIBED(HUDOffScreenMarker)
public:
    using IOffscreenMarkerTarget = ::IOffscreenMarkerTarget;
    static constexpr float FADE_DURATION = 0.5f;  // seconds

    const Ref<IOffscreenMarkerTarget>& _pTarget() const { return _target; }
    void _pTarget(const Ref<IOffscreenMarkerTarget>& target);

    void OnActivation() override;
    void EachFrame() override;

protected:
    virtual void OnTargetSet(const Ref<IOffscreenMarkerTarget>& /*target*/) {}

private:
    bool ClingToEdge(Vec2 place);

    // Authored: an arrow for each edge and corner.
    Ref<Image> _imgArrowL, _imgArrowR, _imgArrowT, _imgArrowB, _imgArrowTL, _imgArrowTR, _imgArrowBL, _imgArrowBR;
    Ref<CanvasGroup> _canvasGroup;
    Ref<ClipPlayer> _animToShowOnAppear;  // may be missing

    Ref<IOffscreenMarkerTarget> _target;
    bool _wasTargetVisible = false;
};
