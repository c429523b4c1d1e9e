/*
 * Turns a JSON file into clips and, when it has one, a machine of layers, states and changes.
 * Clips are read first because states look them up, then parameters because conditions are checked
 * against them, then layers. Names become numbers on the way: parameters and states get a hash,
 * while the target of a change becomes a place in its layer. An unknown name does not stop the
 * rest from loading.
 */
#include "runtime/animation/Animation.h"

#include "runtime/core/JsonNode.h"
#include "runtime/core/ValueFiles.h"

namespace {

const int entered = (Resources::AddKind<Animation>("data/animations", ".json", Animation::Read), 0);

// "Name", "!Name", "Name > 0.5", "Name < 3", "Name = 2".
std::optional<StateChange::Condition> ReadCondition(std::string_view text) {
    using Test = StateChange::Test;
    static constexpr std::pair<char, Test> signs[] = {{'>', Test::Above}, {'<', Test::Below}, {'=', Test::Equal}};
    text = Trim(text);
    // Signs are tried in the order of the table, and the first one found splits the text: "Name <
    // 3" gives the id of "Name", Below and 3. With a sign but no readable number the text is
    // refused, not taken for a name.
    for (const auto& [sign, test] : signs) {
        const size_t at = text.find(sign);
        if (at == std::string_view::npos) continue;
        const auto number = TryParse<float>(text.substr(at + 1));
        if (!number) return std::nullopt;
        return StateChange::Condition{AnimationId(Trim(text.substr(0, at))), test, *number};
    }
    if (text.starts_with('!')) return StateChange::Condition{AnimationId(Trim(text.substr(1))), Test::IsNotSet, 0};
    return StateChange::Condition{AnimationId(text), Test::IsSet, 0};
}

// Keeps a change whole or not at all: without its unknown condition it would come too easily. When
// "when" is missing, the change is kept with no conditions.
std::vector<StateChange> ReadChanges(const JsonNode::Ptr& node, const std::map<std::string, int>& states,
                                     const std::map<int, ParameterKind>& parameters, ReadContext& context) {
    std::vector<StateChange> changes;
    if (!node) return changes;
    for (const auto& entry : node->Elements()) {
        StateChange change;
        const auto to = entry->Member("to"), when = entry->Member("when"), at = entry->Member("at"),
                   blend = entry->Member("blend");
        const auto state = states.find(to ? to->Text() : "");
        if (state == states.end()) {
            context.Warn("there is no state \"" + (to ? to->Text() : "") + "\"");
            continue;
        }
        change.to = state->second;
        if (at) change.at = float(at->Number());
        if (blend) change.blend = float(blend->Number());
        bool isKnown = true;
        for (const auto& text : when ? when->Elements() : std::vector<JsonNode::Ptr>()) {
            const auto condition = ReadCondition(text->Text());
            isKnown = condition && parameters.contains(condition->parameter);
            if (!isKnown) break;
            change.when.push_back(*condition);
        }
        if (isKnown) changes.push_back(std::move(change));
        else
            context.Warn("a change to \"" + to->Text() +
                         "\" has a condition that cannot be read or an unknown parameter");
    }
    return changes;
}

}  // namespace

// FNV-1a in 32 bits, where overflow wraps on purpose. The cast to uint8_t keeps letters above 127
// from being sign-extended, so the result does not depend on whether char is signed. Ids may be
// negative: "a" gives 0xE40C292C.
int AnimationId(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return name.empty() ? 0 : int(hash);
}

// Null when the file cannot be read, names no source of clips, or lacks the wanted part. A part
// brings just its clip, never the machine.
std::unique_ptr<Animation> Animation::Read(const std::filesystem::path& file, const std::string& part) {
    const auto node = Resources::ReadJson(file);
    if (!node || !(node->Member("clips") || node->Member("clipsOf"))) return nullptr;
    ReadContext context(file.filename().string());
    auto animation = std::make_unique<Animation>();
    const auto readClips = [&](const JsonNode::Ptr& source) {
        const auto clips = source ? source->Member("clips") : nullptr;
        if (!clips) return;
        for (const auto& [name, clip] : clips->Members())
            if (part.empty() || part == name)
                animation->_clips.push_back(AnimationClip::Read(name, *clip, context.File()));
    };
    readClips(node);
    // Goes one step only: a "clipsOf" or a machine in the other file is not looked at. Its clips
    // come after the file's own, so `Clip`, which takes the first match, prefers the own one when
    // both have the name.
    if (const auto other = node->Member("clipsOf"))
        readClips(Resources::ReadJson(file.parent_path() / (other->Text() + ".json")));
    if (animation->_clips.empty() && !part.empty()) return nullptr;
    const auto machine = node->Member("machine");
    if (machine && part.empty()) animation->ReadMachine(*machine, context);
    return animation;
}

const AnimationClip* Animation::Clip(const std::string& name) const {
    const auto found = std::find_if(_clips.begin(), _clips.end(), [&](const auto& clip) { return clip->name == name; });
    return found == _clips.end() ? nullptr : found->get();
}

void Animation::ReadMachine(const JsonNode& machine, ReadContext& context) {
    static const std::map<std::string, ParameterKind> kinds = {{"trigger", ParameterKind::Trigger},
                                                               {"bool", ParameterKind::Bool},
                                                               {"int", ParameterKind::Int},
                                                               {"float", ParameterKind::Float}};
    if (const auto parameters = machine.Member("parameters"))
        for (const auto& [name, kind] : parameters->Members()) {
            const auto found = kinds.find(kind->Text());
            if (found != kinds.end()) _parameters[AnimationId(name)] = found->second;
            else context.Warn("\"" + kind->Text() + "\" is no kind of parameter");
        }
    if (const auto layers = machine.Member("layers"))
        for (const auto& layer : layers->Elements()) ReadLayer(*layer, context);
}

void Animation::ReadLayer(const JsonNode& node, ReadContext& context) {
    MachineLayer layer;
    const auto name = node.Member("name"), start = node.Member("start"), weight = node.Member("weight"),
               states = node.Member("states");
    if (!states || states->Count() == 0) return context.Warn("a layer needs \"states\"");
    if (name) layer.name = name->Text();
    if (weight) layer.weight = float(weight->Number());
    std::map<std::string, int> places;
    // Numbers the states 0, 1, 2 in the order in which the loop below adds them, so a place is
    // also the index in `layer.states`. This must be done before any change is read, since a
    // change may lead to a state further down.
    for (const auto& entry : states->Members()) places.emplace(entry.first, int(places.size()));
    // An unknown start is passed over without a warning, and the first state stays the start.
    if (start && places.contains(start->Text())) layer.start = places[start->Text()];
    layer.always = ReadChanges(node.Member("always"), places, _parameters, context);
    for (const auto& [stateName, entry] : states->Members()) {
        MachineState state;
        state.name = stateName;
        state.id = AnimationId(layer.name + "." + stateName);
        if (const auto clip = entry->Member("clip")) {
            // A state whose clip is missing is still added, otherwise the places of all later
            // states would shift.
            state.clip = Clip(clip->Text());
            if (!state.clip) context.Warn("there is no clip \"" + clip->Text() + "\"");
        }
        const auto speed = entry->Member("speed");
        // A number is a fixed speed; anything else is taken as the name of a parameter, which is
        // not checked against the known ones.
        if (speed && speed->IsNumber()) state.speed = float(speed->Number());
        else if (speed) state.speedParameter = AnimationId(speed->Text());
        state.next = ReadChanges(entry->Member("next"), places, _parameters, context);
        state.hooks = entry->Member("hooks");
        layer.states.push_back(std::move(state));
    }
    _layers.push_back(std::move(layer));
}
