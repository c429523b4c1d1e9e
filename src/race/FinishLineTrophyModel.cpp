/*
 * Sets the trophy to its starting angle, then turns it further in each frame.
 */
#include "race/FinishLineTrophyModel.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(FinishLineTrophyModel, Component, _startOffsetAngle, _rps)

void FinishLineTrophyModel::OnCreation() { transform().SetLocalRotation(Quat::FromEuler({0, _startOffsetAngle, 0})); }
void FinishLineTrophyModel::EachFrame() {
    // Half a turn a second in a frame of 0.02 s gives 3.6 degrees.
    transform().SetLocalRotation(transform().LocalRotation() * Quat::FromEuler({0, _rps * 360 * Time::Delta(), 0}));
}
