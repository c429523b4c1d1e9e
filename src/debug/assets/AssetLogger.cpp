/*
 * Counts loaded assets by kind and compares two such counts. CreateSnapshot describes each asset
 * by a line of facts, and assets of a kind with the same line become one group with a number.
 * Snapshots can be kept under an index. GetDiffWithSavedSnapshot takes a kept one from a fresh
 * one, group by group, and yields a Snapshot again, so that ToString can print both sorts.
 */
#include "debug/assets/AssetLogger.h"

#include <fmt/format.h>

#include "engine/core/Extensions.h"
#include "engine/core/Utils.h"
#include "runtime/audio/AudioClip.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Material.h"
#include "runtime/picture/Mesh.h"
#include "runtime/picture/Window.h"

namespace {

using AssetInfo = AssetLogger::AssetInfo;
using Infos = std::vector<AssetInfo>;
using Kind = AssetLogger::Kind;

// Indexed by Kind, so the names have to stand in the order of that enum.
constexpr const char* KindNames[] = {"Texture", "Shader", "AudioClip", "Mesh", "Material"};

std::string NameString(const std::string& name) { return "name: " + (name.empty() ? "[no name]" : name); }

// ---- what is told of one asset ----

std::string FactsOf(const Texture& texture) {
    return fmt::format(" {:<14} {:>4}*{:<4} format: {:<14} {}", Type::NameOf(typeid(texture)), texture.Width(),
                       texture.Height(), texture.GetKind() == Texture::Kind::SHAPES ? "SHAPES" : "COLOURS",
                       NameString(texture.Name()));
}
std::string FactsOf(const AudioClip& clip) {
    return fmt::format(" length: {:<6} channels: {} loadType: {:<18} {}", Format("{0:0.##}", clip.Length()),
                       clip.Channels(), clip.IsPacked() ? "PACKED" : "READY", NameString(clip.Name()));
}
std::string FactsOf(const Mesh& mesh) {
    return fmt::format(" vertexCount: {:<5} subMeshCount: {:<4} {}", mesh.Vertices().size(), mesh.Slots().size(),
                       NameString(mesh.Name()));
}
std::string FactsOf(const Material& material) {
    return fmt::format(" passCount: {:<2} {:<50} shader: {}", 1, NameString(material.Name()),
                       ToText(material.GetShader()));
}

// ---- groups ----

AssetInfo* FindAlike(Infos& infos, const AssetInfo& info) {
    // The text of the facts is the key: two textures of the same type, size, format and name are
    // one group, however different their contents.
    const auto found = std::ranges::find(infos, info._facts, &AssetInfo::_facts);
    return found == infos.end() ? nullptr : &*found;
}

void Count(Infos& infos, AssetInfo info) {
    if (AssetInfo* alike = FindAlike(infos, info)) ++alike->_count;
    else infos.push_back(std::move(info));
}

void Sort(Infos& infos) {
    // The heaviest group comes first, by weight times number, and one with a negative number sinks
    // towards the end. Equal ones keep their order.
    std::ranges::stable_sort(infos, std::greater(),
                             [](const AssetInfo& info) { return info._weight * float(info._count); });
}

// Groups that have as many as before are left out.
Infos GetDifference(Infos before, Infos now) {
    // With 3 before and 5 now, a group shows 2. One that is gone shows its old number below zero,
    // such as -3, and a new one its full number.
    for (AssetInfo& info : before) {
        AssetInfo* alike = FindAlike(now, info);
        if (alike) alike->_count -= info._count;
        else info._count = -info._count, now.push_back(info);
    }
    std::erase_if(now, [](const AssetInfo& info) { return info._count == 0; });
    Sort(now);
    return now;
}

// ---- the report ----

std::string Memory(int64_t bytes) { return Utils::MemSizeToString(bytes, "0.0", 2); }

// In a plain report the text is only padded. In a difference, more is red, fewer is white and the
// same is grey. The padding goes inside the colour tags, so that they don't upset the columns, and
// a negative number brings its own minus.
std::string NumberString(int64_t number, const std::string& text, int width, bool asDiff) {
    if (!asDiff) return fmt::format("{:>{}}", text, width);
    const Colour colour = number > 0 ? Colour{1, 0, 0} : number < 0 ? Colour{1, 1, 1} : Colour{0.5f, 0.5f, 0.5f};
    const std::string sign = number > 0 ? "+" : number < 0 ? "" : "±";
    return fmt::format("<color={}>{:>{}}</color>", Extensions::ToRGBHash(colour), sign + text, width);
}

}  // namespace

std::string AssetLogger::Snapshot::ToString(bool asDiff) const {
    // One column more for the sign.
    const int width = asDiff ? 6 : 5;
    std::string text;
    for (size_t kind = 0; kind < _infos.size(); ++kind) {
        int64_t count = 0, bytes = 0;
        // In a difference, groups can cancel each other out: one more of 2 MB and two fewer of 1
        // MB give -1 pieces and 0 bytes.
        for (const AssetInfo& info : _infos[kind]) count += info._count, bytes += info._memSize * info._count;
        text += fmt::format("{:<12} {} ({})\n", std::string(KindNames[kind]) + ":",
                            NumberString(count, ToText(count), width, asDiff),
                            NumberString(bytes, Memory(bytes), 9, asDiff));
    }
    for (const auto& [label, count] : {std::pair("SceneObject:", _pTotalSceneObjects), {"All:", _pTotalAssets}})
        text += fmt::format("{:<12} {}\n", label, NumberString(count, ToText(count), width, asDiff));
    text += "\n";
    for (size_t kind = 0; kind < _infos.size(); ++kind) {
        const std::string line(28, '-');
        text += line + " " + KindNames[kind] + " " + line + "\n\n";
        for (const AssetInfo& info : _infos[kind])
            text += fmt::format("{} {:>9}{}\n", NumberString(info._count, ToText(info._count) + " x", width, asDiff),
                                Memory(info._memSize), info._facts);
        text += "\n\n";
    }
    return text;
}

// ---- looks ----

AssetLogger::Snapshot AssetLogger::CreateSnapshot() {
    Snapshot snapshot;
    // The weight serves only for sorting. Without one the bytes are taken, while audio clips are
    // sorted by their length.
    const auto count = [&](Kind kind, std::string facts, size_t bytes, std::optional<float> weight = {}) {
        Count(snapshot._infos[size_t(kind)], {std::move(facts), int64_t(bytes), weight.value_or(float(bytes))});
    };
    Resources::ForEach([&](Resource& resource) {
        ++snapshot._pTotalAssets;
        const size_t bytes = resource.MemoryBytes();
        // Resources of a type outside this chain are in the total of all assets but in no group.
        if (const auto* texture = dynamic_cast<Texture*>(&resource)) count(Kind::TEXTURES, FactsOf(*texture), bytes);
        else if (const auto* mesh = dynamic_cast<Mesh*>(&resource)) count(Kind::MESHES, FactsOf(*mesh), bytes);
        else if (const auto* clip = dynamic_cast<AudioClip*>(&resource))
            count(Kind::AUDIO_CLIPS, FactsOf(*clip), bytes, clip->Length());
        else if (const auto* material = dynamic_cast<Material*>(&resource))
            count(Kind::MATERIALS, FactsOf(*material), sizeof *material);
    });
    for (const Window::Shader& shader : Window::Shaders())
        count(Kind::SHADERS, " " + NameString(shader.name), shader.bytes);
    for (Infos& infos : snapshot._infos) Sort(infos);
    for (const Transform* transform : SceneObject::FindAll<Transform>(true)) {
        ++snapshot._pTotalSceneObjects;
        // Each Transform stands for one scene object; one whose list holds three components adds
        // four to the total.
        snapshot._pTotalAssets += 1 + int(transform->Object().Components().size());
    }
    return snapshot;
}

void AssetLogger::SaveSnapshot(int index) {
    // Saving at 2 in an empty list makes three places, of which 0 and 1 stay empty.
    if (_savedSnapshots.size() <= size_t(index)) _savedSnapshots.resize(size_t(index) + 1);
    _savedSnapshots[size_t(index)] = CreateSnapshot();
}

// Null for an index out of range or a place never filled. The pointer holds only until the next
// SaveSnapshot, which may move or replace what it points to.
const AssetLogger::Snapshot* AssetLogger::GetSavedSnapshot(int index) {
    if (index < 0 || size_t(index) >= _savedSnapshots.size() || !_savedSnapshots[size_t(index)]) return nullptr;
    return &*_savedSnapshots[size_t(index)];
}

std::optional<AssetLogger::Snapshot> AssetLogger::GetDiffWithSavedSnapshot(int snapshotIndex) {
    const Snapshot* saved = GetSavedSnapshot(snapshotIndex);
    if (!saved) return std::nullopt;
    Snapshot difference = CreateSnapshot();
    difference._pTotalSceneObjects -= saved->_pTotalSceneObjects;
    difference._pTotalAssets -= saved->_pTotalAssets;
    // The saved groups are copied, so the same snapshot can be compared again later.
    for (size_t kind = 0; kind < difference._infos.size(); ++kind)
        difference._infos[kind] = GetDifference(saved->_infos[kind], std::move(difference._infos[kind]));
    return difference;
}
