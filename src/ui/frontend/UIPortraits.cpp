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
        if (_imgPortraitBg && &child->Object() == &_imgPortraitBg->Object()) continue;
        const bool isHis = child->Object().Name == id;
        child->Object().SetActive(isHis);
        isFound |= isHis;
    }
    if (!isFound)
        Log::Error(
            Format("There is no portrait set up for \"{0}\" - ensure this object has a child with that name", id));
    if (_imgPortraitBg) _imgPortraitBg->SetTexture(object->_pTextureCardBackground());
}

void UIPortraits::MakeRoomBelow(bool on) {
    constexpr float share = 0.85f, lift = 0.13f;  // of the faces' height
    const float height = static_cast<const RectangleTransform&>(transform()).GetRect().height;
    for (Transform* child : transform().Children()) {
        if (!child->Object().IsActiveSelf() || (_imgPortraitBg && child == &_imgPortraitBg->transform())) continue;
        child->SetLocalScale(Vec3::One() * (on ? share : 1));
        static_cast<RectangleTransform&>(*child).SetAnchoredPosition({0, on ? lift * height : 0});
    }
}
