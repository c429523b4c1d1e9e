// Shows and hides parts of a scene for whoever builds it. In the game that players get it takes itself away.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

//     { "EnviroVisabilityHandler": { "_water": { "_objects": ["#sea"], "_onRunShow": false } } }
class EnviroVisabilityHandler : public Component {
    DESCRIBED(EnviroVisabilityHandler)
public:
    struct Group {
        DESCRIBED(Group)

        void Show(bool isShown);

        std::vector<Ref<SceneObject>> _objects;  // authored
        bool _onRunShow = true;                  // authored: when the game begins
        bool _show = true;                       // can be changed at any time
        bool _shown = true;                      // as it is
    };

    static inline bool IsForDevelopers = false;  // this program is; tools always are

    void ShowWater(bool isShown) { _water.Show(isShown); }
    void ShowSubTerrain(bool isShown) { _subTerrain.Show(isShown); }
    void ShowTerrain(bool isShown) { _terrain.Show(isShown); }
    void ShowPaths(bool isShown) { _paths.Show(isShown); }

    void OnCreation() override;
    void EachFrame() override;
    bool RunsInTools() const override { return true; }

private:
    Group _water, _subTerrain, _terrain, _paths;
};
