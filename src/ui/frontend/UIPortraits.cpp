/*
 * Shows the child whose name equals the object's id and hides its siblings, so a renamed child is
 * no longer found.
 */
#include "ui/frontend/UIPortraits.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Texture.h"

DESCRIBE(UIPortraits, Component, _imgPortraitBg)

void UIPortraits::SetLoadoutObject(const Ref<LoadoutObject>& object) {
    if (!object) return Log::Error("obj is null");
    const std::string& id = object->_pInternalId();
    bool isFound = false;
    for (Transform* child : transform().Children()) {
        // The background may be a child too; without this it would be hidden for not bearing the
        // id.
        if (_imgPortraitBg && &child->Object() == &_imgPortraitBg->Object()) continue;
        const bool isHis = child->Object().Name == id;
        child->Object().SetActive(isHis);
        // The loop goes on after a match, because the later children still have to be hidden.
        isFound |= isHis;
    }
    if (!isFound)
        Log::Error(
            Format("There is no portrait set up for \"{0}\" - ensure this object has a child with that name", id));
    if (_imgPortraitBg) _imgPortraitBg->SetTexture(object->_pTextureCardBackground());
}
