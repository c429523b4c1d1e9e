#include "ui/frontend/HomeSea.h"

#include "progression/ControllerTrophyRoad.h"

DESCRIBE(HomeSea, Component)

// Who looks at another port than his own sees the first of its seas.
void HomeSea::OnCreation() {
    Transform* sea = transform().FindChild(ToText(ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId));
    if (!sea) sea = transform().Children().front();
    sea->Object().SetActive(true);
}
