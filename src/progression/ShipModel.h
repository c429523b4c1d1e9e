// Clothes for the models of ships.
#pragma once

#include <string>

#include "runtime/core/Referable.h"

class Material;
class SceneObject;

// Gives the material to everything below the model that has the tag.
void SetMaterialOfTagged(SceneObject& model, const std::string& tag, const Ref<Material>& material);
