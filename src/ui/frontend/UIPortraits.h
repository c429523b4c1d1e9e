// The face of a ship or of somebody of its crew.
#pragma once

#include "progression/LoadoutObject.h"
#include "runtime/interface/RawImage.h"

// Has a child for each of them, named by its id, of which it shows one.
class UIPortraits : public Component {
    DESCRIBED(UIPortraits)
public:
    void SetLoadoutObject(const Ref<LoadoutObject>& object);

private:
    Ref<RawImage> _imgPortraitBg;  // authored, optional: behind the face
};
