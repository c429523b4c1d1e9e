// Components that note which of their hooks ran, for tests of order.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/SceneObject.h"

// Every hook call of every Recorder, as "name hook".
inline std::vector<std::string> recorded;

class Recorder : public Component {
    DESCRIBED(Recorder)
public:
    std::string name;
    std::function<void()> onCreation, onActivation, onFrame, onDestruction;

    void OnCreation() override { Note("created", onCreation); }
    void OnActivation() override { Note("activated", onActivation); }
    void BeforeFirstFrame() override { Note("first", {}); }
    void EachFrame() override { Note("frame", onFrame); }
    void AfterEachFrame() override { Note("after", {}); }
    void OnDeactivation() override { Note("deactivated", {}); }
    void OnDestruction() override { Note("destroyed", onDestruction); }

private:
    void Note(const char* hook, const std::function<void()>& then) {
        recorded.push_back((name.empty() ? Object().Name : name) + " " + hook);
        if (then) then();
    }
};
