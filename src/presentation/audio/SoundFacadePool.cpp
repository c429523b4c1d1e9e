/*
 * Lends out a fixed set of sound elements by moving them between an unused and a used list.
 * GetFreeElement takes one, or seizes a busy one of lower priority; UpdateUsedElements brings back
 * those whose sound has ended. The searches and Stop look at used elements only, and pass over
 * references that have become empty.
 */
#include "presentation/audio/SoundFacadePool.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

SoundFacadePool::SoundFacadePool(SceneObject& parent, int size, const std::string& nameIdentifier) {
    for (int i = 0; i < size; ++i) {
        SceneObject& object = SceneObject::Create(Format("{0}SFXPool{1}", nameIdentifier, i), &parent);
        _unusedElements.push_back(object.Add<SoundFacadePooledElement>());
    }
    // The used list can never hold more than were created, so it need not grow later.
    _usedElements.reserve(_unusedElements.size());
}

SoundFacadePooledElement* SoundFacadePool::GetFreeElement(eSoundPriority priority) {
    while (!_unusedElements.empty()) {
        const auto element = _unusedElements.back();
        _unusedElements.pop_back();
        // Already popped, so an empty reference is dropped for good and the pool is one smaller.
        if (!element) {
            Log::Error("SoundFacadePool.GetFreeElement() - Element was null! This should not happen");
            continue;
        }
        _usedElements.push_back(element);
        return element.Get();
    }
    SoundFacadePooledElement* lowest = nullptr;
    // Only a strictly lower priority counts, so the first of equals stays chosen. For a request of
    // 3 with 2, 1, 1 busy, the 2 is taken first, then the first 1, which the second can't
    // displace.
    for (const auto& element : _usedElements)
        if (element && element->_pPriority() < (lowest ? lowest->_pPriority() : priority)) lowest = element.Get();
    // The element is told before it is handed out, and keeps its place in the used list.
    if (lowest) lowest->OnHijack();
    else Log::Error("SoundFacadePool.GetFreeElement() - Couldn't hijack an existing sound!");
    return lowest;
}

SoundFacadePooledElement* SoundFacadePool::GetExistingElementByGroupName(const std::string& soundGroupName) const {
    return Find([&](const auto& element) { return element._pGroupName() == soundGroupName; });
}

void SoundFacadePool::ReturnToPool(const SoundFacadePooledElement& elem) {
    const auto found = std::find(_usedElements.begin(), _usedElements.end(), &elem);
    // An element that isn't in use is ignored, so returning it twice can't list it twice.
    if (found == _usedElements.end()) return;
    // Copied before the erasure, which makes the iterator invalid.
    _unusedElements.push_back(*found);
    _usedElements.erase(found);
}

SoundFacadePooledElement* SoundFacadePool::Find(const Match& match) const {
    for (const auto& element : _usedElements)
        if (element && match(*element)) return element.Get();
    return nullptr;
}

Ref<AudioSource> SoundFacadePool::FindActiveAudioSource(const Match& match) const {
    const SoundFacadePooledElement* element = Find(match);
    return element ? element->_pAudioSource() : nullptr;
}

void SoundFacadePool::FindActiveAudioSources(const Match& match, Sources& targetArray, bool shouldFlush) const {
    if (_usedElements.empty()) return;
    // Without clearing, the finds of several pools can be gathered in one list.
    if (shouldFlush) targetArray.clear();
    for (const auto& element : _usedElements)
        if (element && match(*element)) targetArray.push_back(element->_pAudioSource());
}

// Walks the list itself, so an element's Stop must not take or return elements meanwhile. The
// return is left to UpdateUsedElements.
void SoundFacadePool::Stop(const Match& match) {
    for (const auto& element : _usedElements)
        if (element && match(*element)) element->Stop();
}

void SoundFacadePool::UpdateUsedElements() {
    // Sounds that end leave the list, and what they call at their end starts new ones.
    for (const auto& element : std::vector(_usedElements))
        if (element && element->UpdateElement()) ReturnToPool(*element);
}

void SoundFacadePool::LateUpdateUsedElements() {
    // No copy is made here, so the late step must not change the list either.
    for (const auto& element : _usedElements)
        if (element) element->LateUpdateElement();
}

std::string SoundFacadePool::ReportPools() const {
    std::string report = "Unused Elements\n";
    for (const auto& element : _unusedElements)
        if (element) report += element->Object().Name + "\n";
    report += "\n\nUsed Elements\n";
    for (const auto& element : _usedElements)
        if (element) report += element->Object().Name + ": " + element->ClipName() + "\n";
    return report;
}
