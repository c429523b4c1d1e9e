/*
 * Keeps the objects of each group in line with its flag: OnCreation applies the starting value,
 * and EachFrame then reapplies _show whenever it was changed without a call to Show.
 */
#include "engine/core/EnviroVisabilityHandler.h"

#include "runtime/core/Application.h"

DESCRIBE(EnviroVisabilityHandler::Group, void, _objects, _onRunShow, _show)
DESCRIBE(EnviroVisabilityHandler, Component, _water, _subTerrain, _terrain, _paths)

void EnviroVisabilityHandler::Group::Show(bool isShown) {
    // Setting both keeps EachFrame from applying the same change again.
    _show = _shown = isShown;
    for (const Ref<SceneObject>& object : _objects)
        if (object) object->SetActive(isShown);
}

void EnviroVisabilityHandler::OnCreation() {
    if (Application::IsPlaying() && !IsForDevelopers) return Destroy(this);
    for (Group* const group : {&_water, &_subTerrain, &_terrain, &_paths})
        group->Show(Application::IsPlaying() ? group->_onRunShow : group->_show);
}

void EnviroVisabilityHandler::EachFrame() {
    for (Group* const group : {&_water, &_subTerrain, &_terrain, &_paths})
        if (group->_show != group->_shown) group->Show(group->_show);
}
