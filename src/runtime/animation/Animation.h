// Clips, and the machine that chooses among them.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/animation/AnimationClip.h"

// When a machine goes from one state to another.
struct StateChange {
    enum class Test { IsSet, IsNotSet, Above, Below, Equal };
    struct Condition {
        int parameter;
        Test test;
        float number;
    };

    int to = 0;
    std::vector<Condition> when;  // all must hold
    float at = -1;                // state time to wait for; below 0: none
    float blend = 0;              // seconds
};

struct MachineState {
    std::string name;
    int id = 0;  // of "Layer.State"
    Ref<const AnimationClip> clip;
    float speed = 1;
    int speedParameter = 0;  // 0: none
    std::vector<StateChange> next;
    std::shared_ptr<JsonNode> hooks;
};

struct MachineLayer {
    std::string name;
    float weight = 1;
    int start = 0;
    std::vector<StateChange> always;
    std::vector<MachineState> states;  // changes name them by place
};

enum class ParameterKind { Trigger, Bool, Int, Float };

// "pickup" is `assets/data/animations/pickup.json`, "pickup#Appear" one clip of it. With "clipsOf" it has the clips of
// another file, too, for a machine of its own.
class Animation : public Resource {
public:
    const AnimationClip* Clip(const std::string& name) const;
    const std::vector<std::unique_ptr<AnimationClip>>& Clips() const { return _clips; }
    const std::map<int, ParameterKind>& Parameters() const { return _parameters; }
    const std::vector<MachineLayer>& Layers() const { return _layers; }

    static std::unique_ptr<Animation> Read(const std::filesystem::path& file, const std::string& part);

private:
    void ReadMachine(const JsonNode& machine, class ReadContext& context);
    void ReadLayer(const JsonNode& node, ReadContext& context);

    std::vector<std::unique_ptr<AnimationClip>> _clips;  // in the order of the file
    std::map<int, ParameterKind> _parameters;
    std::vector<MachineLayer> _layers;
};

// The number of a parameter, or of a state as "Layer.State"; the same everywhere. 0 for no text.
int AnimationId(std::string_view name);
