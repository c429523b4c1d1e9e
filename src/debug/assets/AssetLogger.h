// What is loaded, counted and weighed by kind, and what has changed since an earlier look.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "runtime/core/DateTime.h"

class AssetLogger {
public:
    enum class Kind { TEXTURES, SHADERS, AUDIO_CLIPS, MESHES, MATERIALS, COUNT };

    // Assets that nobody can tell apart.
    struct AssetInfo {
        std::string _facts;    // its name and what else sets it apart, as the report shows them
        int64_t _memSize = 0;  // bytes, of one
        float _weight = 0;     // the heaviest come first: bytes, or seconds of a sound
        int _count = 1;        // in a difference: the change
    };

    struct Snapshot {
        DateTime _timeStamp = DateTime::Now();
        int _pTotalSceneObjects = 0, _pTotalAssets = 0;  // the second: objects of every kind
        std::array<std::vector<AssetInfo>, size_t(Kind::COUNT)> _infos;

        // Of a difference with signs and in colours.
        std::string ToString(bool asDiff = false) const;
    };

    static Snapshot CreateSnapshot();
    static void SaveSnapshot(int index);
    static const Snapshot* GetSavedSnapshot(int index);                          // or none
    static std::optional<Snapshot> GetDiffWithSavedSnapshot(int snapshotIndex);  // since then

private:
    static inline std::vector<std::optional<Snapshot>> _savedSnapshots;
};
