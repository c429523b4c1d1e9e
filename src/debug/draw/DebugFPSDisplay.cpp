#include "debug/draw/DebugFPSDisplay.h"

#include <imgui/imgui.h>

#include "debug/ImmediateGui.h"
#include "engine/core/ViewExtensions.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

DESCRIBE(DebugFPSDisplay, Component, _measurePeriod, _decimalPlaces, _uiLabelText, _guiTextPos, _guiTextColour)

void FrameRateTracker::Reset() {
    _frameCounter = 0;
    _currentFps = 0;
    _nextMeasureTime = Time::RealNow() + _measurePeriod;
}
void FrameRateTracker::Update() {
    ++_frameCounter;
    const double now = Time::RealNow();
    if (now <= _nextMeasureTime) return;
    _currentFps = float(_frameCounter) / _measurePeriod;
    _frameCounter = 0;
    _nextMeasureTime = now + _measurePeriod;
}

std::string DebugFPSDisplay::_pCurrentFpsString() const {
    const std::string digits(size_t(std::max(_decimalPlaces, 0)), '0');
    return Format(digits.empty() ? "{0:0}" : "{0:0." + digits + "}", _frameRateTracker._pCurrentFps());
}

void DebugFPSDisplay::OnActivation() {
    _frameRateTracker = FrameRateTracker(_measurePeriod);
    if (!_uiLabelText) ImmediateGui::Add({this, &DebugFPSDisplay::Draw});
}
void DebugFPSDisplay::OnDeactivation() { ImmediateGui::Remove({this, &DebugFPSDisplay::Draw}); }

void DebugFPSDisplay::EachFrame() {
    _frameRateTracker.Update();
    if (_uiLabelText) Extensions::SetTextIfChanged(*_uiLabelText, _pCurrentFpsString());
}

void DebugFPSDisplay::Draw() const {
    ImGui::PushFont(ImmediateGui::Font(ImmediateGui::Letters::TITLE));
    const std::string text = _pCurrentFpsString();
    const ImVec2 screen = ImGui::GetIO().DisplaySize, size = ImGui::CalcTextSize(text.c_str());
    const Colour& c = _guiTextColour;
    ImGui::GetForegroundDrawList()->AddText(
        ImVec2((screen.x - size.x) * _guiTextPos.x, (screen.y - size.y) * _guiTextPos.y),
        ImGui::GetColorU32(ImVec4(c.r, c.g, c.b, c.a)), text.c_str());
    ImGui::PopFont();
}
