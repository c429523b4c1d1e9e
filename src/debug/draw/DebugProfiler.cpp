#include "debug/draw/DebugProfiler.h"

#include <imgui/imgui.h>

#include "debug/ImmediateGui.h"
#include "debug/draw/DebugFPSDisplay.h"
#include "runtime/core/FrameWatch.h"
#include "runtime/picture/Screen.h"

DESCRIBE(DebugProfilerBase, Component, _outputRectNorm)
DESCRIBE(MainProfiler, DebugProfilerBase)

// ---- sections ----

void DebugProfiler::Section::Init(const std::string& label, bool isSplit, Section* parent) {
    *this = Section();
    _label = label;
    _isSplit = isSplit;
    _parent = parent;
    if (parent) parent->AddChild(*this);
}
void DebugProfiler::Section::AddChild(Section& child) {
    Section** place = &_firstChild;
    while (*place) place = &(*place)->_nextSibling;
    *place = &child;
}
DebugProfiler::Section* DebugProfiler::Section::FindChild(const std::string& label) const {
    Section* child = _firstChild;
    while (child && child->_label != label) child = child->_nextSibling;
    return child;
}
void DebugProfiler::Section::OnBegin() {
    _startTime = std::chrono::steady_clock::now();  // also where frames are stepped as fast as they can be
    _duration = 0;
    _intData.clear(), _floatData.clear();
}
void DebugProfiler::Section::OnEnd() {
    _duration = std::chrono::duration<float>(std::chrono::steady_clock::now() - _startTime).count();
    _durationAcc += _duration;
    ++_numIters;
}

// ---- the tree ----

DebugProfiler::DebugProfiler(int maxSections) : _sectionPool(maxSections, [] { return std::make_shared<Section>(); }) {}

void DebugProfiler::Reset() {
    _sectionPool.FreeAll();
    _rootSection = _currSection = nullptr;
    BeginSection("root");
}

void DebugProfiler::Begin(const std::string& label, bool isSplit) {
    Section* section = _currSection ? _currSection->FindChild(label) : nullptr;
    if (!section) {
        const auto made = _sectionPool.Allocate();
        if (!made) return;
        section = made.get();
        section->Init(label, isSplit, _currSection);
        if (!_rootSection) _rootSection = section;
    }
    section->_isSplit = isSplit;  // another time it may not have been one
    section->OnBegin();
    _currSection = section;
}

void DebugProfiler::BeginSection(const std::string& label, const std::string& firstSplitLabel) {
    Begin(label, false);
    if (!firstSplitLabel.empty()) Begin(firstSplitLabel, true);
}

void DebugProfiler::SplitSection(const std::string& splitLabel) {
    if (!_currSection || !_currSection->_isSplit) return;
    End();
    Begin(splitLabel, true);
}

void DebugProfiler::End() {
    _currSection->OnEnd();
    _currSection = _currSection->_parent;
}
void DebugProfiler::EndSection(bool isDumpToConsole) {
    if (_currSection && _currSection->_isSplit) End();
    if (!_currSection) return;
    const Section& ended = *_currSection;
    End();
    if (!isDumpToConsole) return;
    std::string text;
    Write(ended, 0, text);
    for (const std::string& line : Split(Trim(text), '\n')) Log::Info(line);
}

void DebugProfiler::FinalizeFrame() {
    if (!_currSection) return;
    if (_currSection != _rootSection) return Log::Warning("[DebugProfiler] Finalize error");
    EndSection();
}

void DebugProfiler::Write(const Section& section, int depth, std::string& text) const {
    const std::string indent(size_t(2 * depth), ' ');
    const float seconds = _isShowAccumulated ? section._durationAcc : section._duration;
    text += indent + section._label + Format(":{0:0.00}ms\n", seconds * 1000);
    for (const auto& [key, value] : section._intData) text += indent + "  " + key + ":" + ToText(value) + "\n";
    for (const auto& [key, value] : section._floatData) text += indent + "  " + key + ":" + ToText(value) + "\n";
    for (const Section* child = section._firstChild; child; child = child->_nextSibling) Write(*child, depth + 1, text);
}

std::string DebugProfiler::Dump() const {
    std::string text;
    if (_rootSection) Write(*_rootSection, 0, text);
    if (!text.empty()) text.pop_back();
    return text;
}

void DebugProfiler::RenderGui(const Rect& area) const {
    const std::string text = Dump();
    ImDrawList& list = *ImGui::GetForegroundDrawList();
    const ImVec2 size = ImGui::CalcTextSize(text.c_str());
    const ImVec2 place(area.x + 8, area.y + 8);
    list.AddRectFilled(ImVec2(area.x, area.y), ImVec2(place.x + size.x + 8, place.y + size.y + 8),
                       IM_COL32(0, 0, 0, 128));
    list.AddText(place, IM_COL32_WHITE, text.c_str());
}

// ---- on the screen ----

void DebugProfilerBase::OnActivation() {
    BeginFrame();
    ImmediateGui::Add({this, &DebugProfilerBase::Draw});
}
void DebugProfilerBase::OnDeactivation() { ImmediateGui::Remove({this, &DebugProfilerBase::Draw}); }

void DebugProfilerBase::Draw() {
    EndFrame();
    const auto width = float(Screen::Width()), height = float(Screen::Height());
    const Rect& share = _outputRectNorm;
    _profiler.RenderGui({share.x * width, share.y * height, share.width * width, share.height * height});
    BeginFrame();
}

void DebugProfilerBase::BeginSection(const std::string& label, const std::string& firstSplitLabel) {
    if (_pIsEnabled()) _profiler.BeginSection(label, firstSplitLabel);
}
void DebugProfilerBase::SplitSection(const std::string& splitLabel) {
    if (_pIsEnabled()) _profiler.SplitSection(splitLabel);
}
void DebugProfilerBase::EndSection(bool isDumpToConsole) {
    if (_pIsEnabled()) _profiler.EndSection(isDumpToConsole);
}
void DebugProfilerBase::SetInt(const std::string& data, int value) {
    if (_pIsEnabled()) _profiler.SetInt(data, value);
}
void DebugProfilerBase::Increment(const std::string& data) {
    if (_pIsEnabled()) _profiler.Increment(data);
}

MainProfiler& MainProfiler::_pInstance() {
    if (!_instance) {
        SceneObject& object = SceneObject::Create("MainProfiler");
        object.SetActive(false);
        _instance = object.Add<MainProfiler>();
        object.Add<DebugFPSDisplay>();
        object.KeepAcrossScenes();
    }
    return *_instance;
}

void MainProfiler::OnActivation() {
    DebugProfilerBase::OnActivation();
    FrameWatch::OnPart = [](const char* part) {
        if (_instance) _instance->SplitSection(part);
    };
}
void MainProfiler::OnDeactivation() {
    FrameWatch::OnPart = nullptr;
    DebugProfilerBase::OnDeactivation();
}

void MainProfiler::BeginFrame() {
    DebugProfilerBase::BeginFrame();
    BeginSection("Frame", "AfterEachFrame");
}
void MainProfiler::EndFrame() {
    EndSection();
    DebugProfilerBase::EndFrame();
}
