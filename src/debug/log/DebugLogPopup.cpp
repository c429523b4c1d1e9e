#include "debug/log/DebugLogPopup.h"

#include <imgui/imgui.h>

#include "debug/ImmediateGui.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "runtime/core/Text.h"

DESCRIBE(DebugLogPopup, Component)

// ---- which message is shown ----

void DebugLogPopupController::InitPopup() {
    DebugLogPopup::Create();
    Log::OnMessage.AddOnce(&DebugLogPopupController::OnLogMessageReceived);
}

void DebugLogPopupController::CreateDebugMenu() {
    const auto page = std::make_shared<TovakDebugMenu>("DEBUG LOG POPUP");
    page->Add([] { return std::string(_isEnabled ? "ENABLED" : "DISABLED"); }, [] { _isEnabled = !_isEnabled; });
    page->Add("TEST", [] { Log::Error("TEST"); });
    TovakDebugMenuManager::RegisterCoreDebugMenu(page);
}

// FNV-1a with a last mix; shifts to the right keep the sign.
int DebugLogPopupController::GetHashCode(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (const char letter : text) hash = (hash ^ uint8_t(letter)) * 16777619u;
    hash += hash << 13;
    hash ^= uint32_t(int32_t(hash) >> 7);
    hash += hash << 3;
    hash ^= uint32_t(int32_t(hash) >> 17);
    hash += hash << 5;
    return int(hash);
}

void DebugLogPopupController::OnLogMessageReceived(const std::string& condition, const std::string& stackTrace,
                                                   Log::Kind type) {
    if (!_isEnabled || type == Log::Kind::INFORMATION || !_pPopup) return;
    const LogMessage message{condition, stackTrace, type, GetHashCode(stackTrace)};
    if (IsSilenced(message)) return;
    const auto known = std::ranges::find(_messages, message._logHash, &LogMessage::_logHash);
    if (known != _messages.end()) {
        ++known->_count;
        if (known == _messages.begin()) _pPopup->UpdateLogCount(known->_count);
        return;
    }
    if (_messages.size() == MOST_MESSAGES) return;
    _messages.push_back(message);
    if (!_pPopup->_pIsShowing()) TryShowNextPopup();
}

void DebugLogPopupController::OnPopupResult(EPopupResult result) {
    if (_messages.empty()) return;
    if (result == EPopupResult::DONT_SHOWING_ANY) _silenceAllLogs = true;
    if (result == EPopupResult::DONT_SHOWING_THIS) _silencedLogs.insert(_messages.front()._logHash);
}
void DebugLogPopupController::OnPopupClosed() {
    if (!_messages.empty()) _messages.pop_front();
    TryShowNextPopup();
}
void DebugLogPopupController::TryShowNextPopup() {
    std::erase_if(_messages, &DebugLogPopupController::IsSilenced);
    if (!_messages.empty() && _pPopup) _pPopup->Show(_messages.front());
}

// ---- on the screen ----

void DebugLogPopup::Show(const DebugLogPopupController::LogMessage& message) {
    _message = message;
    _isShowing = true;
    ImmediateGui::Add({this, &DebugLogPopup::Draw});
}

void DebugLogPopup::Close(DebugLogPopupController::EPopupResult popupResult) {
    DebugLogPopupController::OnPopupResult(popupResult);
    _isShowing = false;
    ImmediateGui::Remove({this, &DebugLogPopup::Draw});
    DebugLogPopupController::OnPopupClosed();
}

void DebugLogPopup::OnDestruction() {
    ImmediateGui::Remove({this, &DebugLogPopup::Draw});
    DebugLogPopupController::_pPopup = nullptr;
}

namespace {

struct Badge {
    const char* name;
    ImVec4 colour;
};
const Badge Badges[] = {{"", {}},  // by Log::Kind
                        {"WARNING", {0.95f, 0.75f, 0.2f, 1}},
                        {"ERROR", {0.95f, 0.35f, 0.25f, 1}},
                        {"ASSERT", {0.85f, 0.45f, 0.9f, 1}},
                        {"EXCEPTION", {1, 0.2f, 0.4f, 1}}};

}  // namespace

void DebugLogPopup::Draw() {
    using enum DebugLogPopupController::EPopupResult;
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    ImGui::SetNextWindowPos(ImVec2(screen.x / 2, screen.y * 0.98f), ImGuiCond_Always, ImVec2(0.5f, 1));
    ImGui::SetNextWindowSize(ImVec2(screen.x * 0.6f, 0));
    ImGui::Begin("Message", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
    const Badge& badge = Badges[int(_message._logType)];
    ImGui::TextColored(badge.colour, "%s  x %d", badge.name, _message._count);
    ImGui::PushTextWrapPos(0);
    ImGui::TextUnformatted(_message._condition.c_str());
    ImGui::TextDisabled("%s", Split(_message._stackTrace, '\n').back().c_str());  // the place
    ImGui::PopTextWrapPos();
    const float margin = 6 * ImmediateGui::Scale();
    ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, ImVec2(3 * margin, margin));
    std::optional<DebugLogPopupController::EPopupResult> result;
    for (const auto& [text, meaning] : {std::pair("OK", DO_SHOWING_THIS), std::pair("Silence", DONT_SHOWING_THIS),
                                        std::pair("Silence all", DONT_SHOWING_ANY)}) {
        if (ImGui::Button(text)) result = meaning;
        ImGui::SameLine();
    }
    if (ImGui::Button("Copy text"))
        ImGui::SetClipboardText((_message._condition + "\n\n" + _message._stackTrace).c_str());
    ImGui::PopStyleVar();
    ImGui::End();
    if (result) Close(*result);
}
