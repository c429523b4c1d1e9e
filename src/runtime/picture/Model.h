// Models in text: assets/models/ships/default.txt is "ships/default". An object with `"model": "ships/default"` gets a
// child for each part.
//
//     material Materials/ShipDefault      gives the named colours, until an object's renderers get another one
//     part hull tag=SkinnableShipObject
//       box    0 0.3 0    1.4 0.7 4    @_Main   top=1.15,1
//     part sail in=hull at=0,2.9,0.1
//       sheet  0 0 0      1.9 1.5 6 4   #fbf3e0   bulge=0.1
//       blend open
//       sheet  0 0 0      1.9 1.5 6 4   #fbf3e0   bulge=0.7
//
// `part`: name, then in= the enclosing part, at= and turn= its pose there, tag=, off (starts inactive), cloth= the edge
// that is held. Shapes have their centre first (tube and prism: that of the foot): box width height length, top= scale;
// ball three radii, sides; tube lower radius, upper radius, height, sides, rough=0.1 for rock; prism height, x,z corners;
// sheet width, height, columns, rows, bulge=, top= width and shift. Without a centre: limb x,y,z:radius for each joint, sides,
// smooth where no edges should show;
// road x,y,z:width, thick=; faces points x,y,z, then `:` and faces as corner numbers from 0, anticlockwise seen from
// outside; hull its ribs from stern to bow, z:x,y:x,y, each from the keel up to the rail and on to the deck, for both
// sides. Then a colour, #rrggbb or @name of a colour of the material. All take turn= and slot=.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/picture/Mesh.h"

class Model : public Resource {
public:
    struct Part {
        std::string name, in, tag, cloth;
        Vec3 at;
        Quat turn;
        bool isOff = false;
        std::unique_ptr<Mesh> mesh;  // until it is loaded as "model#part"
    };

    // What is wrong is logged once and left out; a model without any shape becomes a plain box.
    static std::unique_ptr<Model> Read(const std::string& file, std::string_view text);

    // What the key does, for objects that are made in code.
    static void AddParts(SceneObject& object, const std::string& path);

    std::string material;
    std::vector<Part> parts;
};
