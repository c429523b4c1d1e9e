// Where the time goes: nested, labelled sections, and what the frame spends on its parts.
#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>

#include "engine/core/ControllerBase.h"
#include "engine/core/ObjectPool.h"
#include "runtime/core/Maths.h"

// Keeps labelled sections in a tree, linked by parent, first-child and next-sibling pointers, with
// _currSection as the one that takes counts and values. A frame starts with Reset, then opens,
// splits and ends sections, and closes with FinalizeFrame; Dump and RenderGui are const and read
// what is there. DebugProfilerBase puts this behind a component, where BeginFrame and EndFrame
// call Reset and FinalizeFrame. MainProfiler derives from it with its own share of the screen.
class DebugProfiler {
public:
    struct Section {
        std::string _label;
        bool _isSplit = false;
        std::chrono::steady_clock::time_point _startTime;
        float _duration = 0, _durationAcc = 0;
        int _numIters = 0;
        std::map<std::string, int> _intData;
        std::map<std::string, float> _floatData;
        // The links are raw pointers that own nothing, so a section has to outlive those that
        // point to it. The pool below holds sections by shared_ptr.
        Section *_parent = nullptr, *_firstChild = nullptr, *_nextSibling = nullptr;

        void Init(const std::string& label, bool isSplit, Section* parent);
        void AddChild(Section& child);
        Section* FindChild(const std::string& label) const;
        // Climbs the parents by recursion: a section "c" below "b" below a root "a" gives "a/b/c",
        // and one without a parent gives its bare label.
        std::string _fullLabel() const { return (_parent ? _parent->_fullLabel() + "/" : "") + _label; }
        void OnBegin();
        void OnEnd();
        void SetInt(const std::string& data, int value) { _intData[data] = value; }
        // A name that is new to the map starts at 0, so the first call leaves 1.
        void Increment(const std::string& data) { ++_intData[data]; }
    };

    explicit DebugProfiler(int maxSections);

    bool IsShowAccumulated() const { return _isShowAccumulated; }
    void IsShowAccumulated(bool shows) { _isShowAccumulated = shows; }

    void Reset();
    // A split ends where the next one begins.
    void BeginSection(const std::string& label, const std::string& firstSplitLabel = "");
    void SplitSection(const std::string& splitLabel);
    void EndSection(bool isDumpToConsole = false);
    void FinalizeFrame();
    void SetInt(const std::string& data, int value) {
        // With no current section the value is dropped, so a call outside of any section has no
        // effect.
        if (_currSection) _currSection->SetInt(data, value);
    }
    void Increment(const std::string& data) {
        if (_currSection) _currSection->Increment(data);
    }
    std::string Dump() const;
    void RenderGui(const Rect& area) const;  // within a drawing of ImmediateGui

private:
    void Begin(const std::string& label, bool isSplit);
    void End();
    void Write(const Section& section, int depth, std::string& text) const;

    bool _isShowAccumulated = true;
    Section *_rootSection = nullptr, *_currSection = nullptr;
    TovakEngine::ObjectPool<std::shared_ptr<Section>> _sectionPool;
};

// Begins anew with each frame, and shows the last one.
class DebugProfilerBase : public Component {
    DESCRIBED(DebugProfilerBase)
public:
    // No flag is kept here: being enabled is the active state of the scene object, so whoever
    // switches that object also switches the profiler.
    bool _pIsEnabled() const { return Object().IsActiveSelf(); }
    void _pIsEnabled(bool isEnabled) { Object().SetActive(isEnabled); }
    bool _pIsShowAccumulated() const { return _profiler.IsShowAccumulated(); }
    void _pIsShowAccumulated(bool shows) { _profiler.IsShowAccumulated(shows); }

    void BeginSection(const std::string& label, const std::string& firstSplitLabel = "");
    void SplitSection(const std::string& splitLabel);
    void EndSection(bool isDumpToConsole = false);
    void SetInt(const std::string& data, int value);
    void Increment(const std::string& data);
    std::string Dump() const { return _profiler.Dump(); }

    void OnActivation() override;
    void OnDeactivation() override;

protected:
    // An override of this or of EndFrame has to call the base, or do the reset and the finalizing
    // itself.
    virtual void BeginFrame() { _profiler.Reset(); }
    virtual void EndFrame() { _profiler.FinalizeFrame(); }

    Rect _outputRectNorm{0, 0, 1, 1};  // authored: shares of the screen
    DebugProfiler _profiler{128};

private:
    void Draw();
};

// Shows what the frame spends on its parts; made at first use, switched off.
class MainProfiler : public DebugProfilerBase {
    DESCRIBED(MainProfiler)
public:
    // Position first, then size: 0.78 + 0.22 and 0.57 + 0.43 both make 1, so the area ends exactly
    // at the far edges of the screen.
    MainProfiler() { _outputRectNorm = {0.78f, 0.57f, 0.22f, 0.43f}; }  // beside what the menu shows

    static MainProfiler& _pInstance();

    void OnActivation() override;
    void OnDeactivation() override;

protected:
    void BeginFrame() override;
    void EndFrame() override;

private:
    static inline Ref<MainProfiler> _instance;
};
