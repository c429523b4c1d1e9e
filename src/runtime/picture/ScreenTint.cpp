/*
 * Lists the active tints in the order of their activation; a tint leaves when it is deactivated.
 */
#include "runtime/picture/ScreenTint.h"

DESCRIBE(ScreenTint, Component, _colour, _weight)

static std::vector<ScreenTint*> tints;

const std::vector<ScreenTint*>& ScreenTint::All() { return tints; }
void ScreenTint::OnActivation() { tints.push_back(this); }
void ScreenTint::OnDeactivation() { std::erase(tints, this); }
