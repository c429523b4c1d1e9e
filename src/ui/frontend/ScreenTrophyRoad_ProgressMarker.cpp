/*
 * Writes the trophy count that the caller hands in, and fetches the player's avatar anew on each
 * activation, so a changed avatar shows when the marker is next switched on.
 */
#include "ui/frontend/ScreenTrophyRoad_ProgressMarker.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerPlayerProfile.h"

DESCRIBE(ScreenTrophyRoad_ProgressMarker, Component, _txtTrophies, _imgAvatar)

void ScreenTrophyRoad_ProgressMarker::_pTrophyCount(int trophies) {
    _txtTrophies->SetText(LocalisationFacade::Instance().PrintWhole(trophies));
}

void ScreenTrophyRoad_ProgressMarker::OnActivation() {
    _imgAvatar->SetSprite(ControllerPlayerProfile::_pInstance()->_pAvatarSprite());
}
