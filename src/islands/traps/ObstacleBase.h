// What pirates on islands have to get past.
#pragma once

#include "islands/traps/ObstacleTriggerVolume.h"

class AudioSource;

// It feels them with the trigger volumes below it. Every machine has its own copy; who is pushed is pushed by the machine
// that moves him.
class ObstacleBase : public Component {
    DESCRIBED(ObstacleBase)
public:
    using Hopper = ObstacleTriggerVolume::Hopper;  // none: his ship has left the match meanwhile
    using Hoppers = ObstacleTriggerVolume::Hoppers;

    // Who is in two volumes counts twice.
    int _pNumHoppersInVolume() const;
    int _pNumLocalHoppersInVolume() const;
    Hoppers _pHoppersInVolume() const;
    Hoppers _pLocalHoppersInVolume() const;

    virtual void OnHopperEnteredTriggerVolume(int /*triggerGroupId*/, const Hopper&) {}
    virtual void OnHopperExitedTriggerVolume(int /*triggerGroupId*/, const Hopper&) {}
    virtual void OnHopperStayTriggerVolume(int /*triggerGroupId*/, const Hopper&) {}  // in each physics step

    void OnCreation() override;
    void EachFrame() override;
    void EachPhysicsStep() override;

protected:
    bool _pIsInCameraView() const { return _isInCameraView; }
    // A loop is heard while the obstacle is in view.
    void StartLoop(const char* soundGroup, Vec3 place);
    void DropLoop();
    const Ref<AudioSource>& _pLoop() const { return _audioLooping; }

private:
    Ref<AudioSource> _audioLooping;  // authored for those that have a source of their own

    bool _isInCameraView = false;
    std::vector<Ref<ObstacleTriggerVolume>> _triggers;
};
