/*
 * Gives each piece without a material the authored land material and, where the land's model has a
 * part of the same name, that part as its mesh.
 */
#include "islands/Climate.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"

DESCRIBE(Climate, Component, _land)

// The mesh "islands/pieces#stone" is "islands/land/Ice#stone" in the ice, if that model has such a part.
static Mesh* FormIn(const Model& land, const std::string& piece) {
    static const std::string Pieces = "islands/pieces#";
    if (!piece.starts_with(Pieces)) return nullptr;
    const std::string part = piece.substr(Pieces.size());
    const bool hasPart = std::ranges::find(land.parts, part, &Model::Part::name) != land.parts.end();
    return hasPart ? Resources::Load<Mesh>(land.Name() + "#" + part) : nullptr;
}

void Climate::OnCreation() {
    if (!_land) return;
    // Takes what follows the last slash: "Land/Ice" leads to "islands/land/Ice". Without a slash
    // rfind gives npos, which plus 1 is 0, so the whole name is used.
    const Model* const forms =
        Resources::Load<Model>("islands/land/" + _land->Name().substr(_land->Name().rfind('/') + 1));
    for (MeshRenderer* piece : Object().GetAllBelow<MeshRenderer>(true)) {
        // A piece with its own material keeps its mesh too.
        if (piece->SharedMaterial()) continue;
        piece->SetSharedMaterial(_land);
        Mesh* const form = forms && piece->GetMesh() ? FormIn(*forms, piece->GetMesh()->Name()) : nullptr;
        if (form) piece->SetMesh(form);
    }
}
