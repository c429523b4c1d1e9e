/*
 * Keeps the list of active outlines, in the order of their activation, for others to walk.
 */
#include "runtime/picture/Outline.h"

DESCRIBE(Outline, Component, _colour, _width, _showsThrough)

static std::vector<Outline*> outlines;

const std::vector<Outline*>& Outline::All() { return outlines; }
void Outline::OnActivation() { outlines.push_back(this); }
void Outline::OnDeactivation() { std::erase(outlines, this); }
