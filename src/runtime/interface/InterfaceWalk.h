// Goes over elements in the order in which they are drawn.
#pragma once

#include <functional>
#include <vector>

#include "runtime/interface/Canvas.h"
#include "runtime/interface/Graphic.h"
#include "runtime/interface/InterfaceMasks.h"

class InterfaceWalk {
public:
    struct Mask {
        const RectangleTransform* rectangle;
        const RectangleMask* soft;  // none: the shape of a picture
        const Mask* outer;
    };
    // What objects above an element say about it.
    struct Above {
        float alpha = 1;
        bool blocksHits = true, hasRayCaster = false;
        const Mask* mask = nullptr;  // the innermost
    };

    std::function<void(Graphic&, const Above&)> onGraphic;
    std::function<void(SceneObject&, const Above&)> onOther;  // objects without a graphic
    std::function<void(PictureMask&, bool isEnd, const Above&)> onPictureMask;

    void Over(const Canvas& canvas);

    // Running ones that are drawn on their own: roots, and those with a written order. From back to front.
    static std::vector<const Canvas*> CanvasesInOrder();

private:
    void Visit(SceneObject& object, const Above& above, const Canvas& canvas);
};
