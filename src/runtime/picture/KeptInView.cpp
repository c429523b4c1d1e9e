#include "runtime/picture/KeptInView.h"

DESCRIBE(KeptInView, Component)

static std::vector<KeptInView*> kept;

const std::vector<KeptInView*>& KeptInView::All() { return kept; }
void KeptInView::OnActivation() { kept.push_back(this); }
void KeptInView::OnDeactivation() { std::erase(kept, this); }
