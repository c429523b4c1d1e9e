// All runners for those who watch, who leads on top.
#pragma once

#include "ui/race/RacerPlayerEntry.h"

class RacerNames : public Component {
    DESCRIBED(RacerNames)
public:
    void PopulateRacers();
    void ClearNames();
    void RemoveRacer(const UserData& user);
    void SortRacers();

    void EachFrame() override { SortRacers(); }

private:
    Ref<SceneObject> _nameTemplate;  // authored, among the rows

    std::vector<Ref<RacerPlayerEntry>> _racers;  // as they stand in the list
};
