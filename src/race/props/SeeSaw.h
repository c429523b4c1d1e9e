// A plank over a beam: it tips under whoever runs over it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"

class Body;

class SeeSaw : public Component {
    DESCRIBED(SeeSaw)
public:
    enum class EColor { Pink = 0, Yellow = 1 };

    void OnCreation() override;

private:
    // Authored.
    EColor _color = EColor::Pink;
    Ref<SceneObject> _modelPink, _modelYellow;
    Ref<Body> _seeSawRigidbody;  // on a hinge
};
DESCRIBE_ENUM(SeeSaw::EColor, Pink, Yellow)
