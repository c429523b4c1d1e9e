#include "runtime/picture/WaterSurface.h"

#include <vector>

DESCRIBE(WaterSurface, Component, _waveDirection, _deep, _open, _shallow, _foam)

static std::vector<WaterSurface*> running;

WaterSurface* WaterSurface::Current() { return running.empty() ? nullptr : running.back(); }
void WaterSurface::OnActivation() { running.push_back(this); }
void WaterSurface::OnDeactivation() { std::erase(running, this); }
