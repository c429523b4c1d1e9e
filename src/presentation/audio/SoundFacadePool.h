// A fixed number of sources for sound effects.
#pragma once

#include <functional>
#include <vector>

#include "presentation/audio/SoundFacadePooledElement.h"

class SoundFacadePool {
public:
    using Match = std::function<bool(const SoundFacadePooledElement&)>;
    using Sources = std::vector<Ref<AudioSource>>;

    // The sources stand on new objects below the parent.
    SoundFacadePool(SceneObject& parent, int size, const std::string& nameIdentifier);

    // When all are busy, that of the lowest priority below the given one, the oldest first; else, after an error, none.
    SoundFacadePooledElement* GetFreeElement(eSoundPriority priority);
    SoundFacadePooledElement* GetExistingElementByGroupName(const std::string& soundGroupName) const;
    void ReturnToPool(const SoundFacadePooledElement& elem);

    // Busy ones, the oldest first: also those that wait to begin, or to be returned after their end.
    SoundFacadePooledElement* Find(const Match& match) const;
    Ref<AudioSource> FindActiveAudioSource(const Match& match) const;
    // Leaves the list as it is when nothing is busy.
    void FindActiveAudioSources(const Match& match, Sources& targetArray, bool shouldFlush = true) const;
    void Stop(const Match& match);

    void UpdateUsedElements();
    void LateUpdateUsedElements();
    std::string ReportPools() const;

private:
    // Each element is in one of them; the one freed last is taken next.
    std::vector<Ref<SoundFacadePooledElement>> _unusedElements, _usedElements;
};
