/*
 * Puts a random tip into the label of its own object at each activation; the label is looked up
 * once, at creation.
 */
#include "ui/frontend/RandomLoadingTip.h"

#include "presentation/localisation/LocalisationHelper.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(RandomLoadingTip, Component)

void RandomLoadingTip::OnCreation() { _txtTip = Object().Get<Label>(); }
void RandomLoadingTip::OnActivation() {
    if (_txtTip) _txtTip->SetText(LocalisationHelper::GetRandomLoadingTip());
}
