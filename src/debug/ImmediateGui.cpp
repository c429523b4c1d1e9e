/*
 * Runs Dear ImGui inside the game: drawers register in a shared event, and each frame with at
 * least one of them goes through fonts, input, the drawers' own calls and the finished picture, in
 * that order. The picture is copied as corners, indices and clipped parts into an overlay that is
 * offered through Overlay::Shown. While ImGui wants the pointer, the game's own input is blocked.
 * With no drawer left, overlay and block are both taken back.
 */
#include "debug/ImmediateGui.h"

#include <imgui/imgui.h>

#include "presentation/screens/UIInputBlocker.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Font.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Texture.h"
#include "runtime/picture/Window.h"

DESCRIBE(ImmediateGui, Component)

namespace {

constexpr float VirtualHeight = 768;
constexpr float FontSizes[] = {18, 27};  // by Letters

// Pairs of first and last letter, closed by a zero. ImGui keeps only the pointer until the atlas
// is built, so these arrays must still exist then.
constexpr ImWchar Letters[] = {0x20, 0x24f, 0x370, 0x52f, 0x2010, 0x2027, 0};  // of Europe's languages
constexpr ImWchar Signs[] = {0x2713, 0x2714, 0};

void Style() {
    ImGui::StyleColorsDark();
    ImGuiStyle& style = ImGui::GetStyle();
    style.WindowBorderSize = 0;
    style.FrameRounding = 4;
    style.ScrollbarSize = 20;
    const ImVec4 sea(0.09f, 0.25f, 0.4f, 0.95f), bright(0.16f, 0.42f, 0.62f, 1), gold(0.85f, 0.6f, 0.15f, 1);
    style.Colors[ImGuiCol_WindowBg] = ImVec4(0.02f, 0.05f, 0.09f, 0.82f);
    style.Colors[ImGuiCol_Button] = sea;
    style.Colors[ImGuiCol_ButtonHovered] = bright;
    style.Colors[ImGuiCol_ButtonActive] = gold;
    style.Colors[ImGuiCol_NavHighlight] = gold;
}

}  // namespace

void ImmediateGui::Add(const Draw& draw) {
    _draw.AddOnce(draw);
    MakeInstance("ImmediateGui");
}
void ImmediateGui::Remove(const Draw& draw) { _draw.Remove(draw); }

float ImmediateGui::Scale() { return float(Screen::Height()) / VirtualHeight; }

void ImmediateGui::LoadFonts() {
    // The exchange notes the new height and returns the old one, so fonts are built in the first
    // drawn frame and after that only when the height has changed.
    if (std::exchange(_fontsForHeight, Screen::Height()) == Screen::Height()) return;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    atlas.Clear();
    const std::string file = Font::FindFile("NotoSansMono-Regular.ttf");
    const std::string signs = Font::FindFile("NotoSansSymbols2-Regular.ttf");
    for (size_t i = 0; i < std::size(FontSizes); ++i) {
        // At 1080 lines the scale is about 1.41, which gives 25 and 37 pixels; in small pictures
        // the size stops at 8.
        const float size = std::max(std::floor(FontSizes[i] * Scale()), 8.f);
        _fonts[i] =
            file.empty() ? atlas.AddFontDefault() : atlas.AddFontFromFileTTF(file.c_str(), size, nullptr, ::Letters);
        if (signs.empty()) continue;
        ImFontConfig joined;
        // Joins the signs to the font added just before, so this must directly follow the letters.
        joined.MergeMode = true;
        atlas.AddFontFromFileTTF(signs.c_str(), size, &joined, Signs);
    }
    unsigned char* bytes = nullptr;
    int width = 0, height = 0;
    // This call also builds the atlas, with one byte for each pixel. The bytes remain the atlas's
    // own, hence the copy into a texture.
    atlas.GetTexDataAsAlpha8(&bytes, &width, &height);
    Destroy(_letters);
    _letters = Resources::Make<Texture>(width, height, Texture::Kind::SHAPES);
    std::copy_n(bytes, width * height, _letters->WritableBytes().begin());
    _letters->Upload();
}

void ImmediateGui::TakeInput() const {
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = ImVec2(float(Screen::Width()), float(Screen::Height()));
    // ImGui wants a step above zero, also for a frame that took no time.
    io.DeltaTime = std::max(Time::UnscaledDelta(), 0.0001f);
    // The game counts the pointer's height from the bottom, ImGui from the top: in 768 lines, 700
    // becomes 68.
    const Vec2 pointer = Input::PointerPosition();
    // Always on the screen: what fills it keeps the game's buttons from being pressed.
    io.MousePos =
        ImVec2(Clamp(pointer.x, 0, io.DisplaySize.x - 1), Clamp(io.DisplaySize.y - pointer.y, 0, io.DisplaySize.y - 1));
    io.MouseDown[0] = Input::TouchCount() > 0 && !IsLeaving(Input::GetTouch(0).phase);
    // A text that is edited takes keys as they are typed: each is down for a frame.
    std::fill(std::begin(io.KeysDown), std::end(io.KeysDown), false);
    for (const Input::Typed& typed : Input::TypedText()) {
        if (typed.key != Key::None) io.KeysDown[size_t(typed.key)] = true;
        io.AddInputCharactersUTF8(typed.letters.c_str());
    }
}

// Corners and indices of all windows, one after the other.
void ImmediateGui::TakePicture() {
    _overlay.corners.clear(), _overlay.indices.clear(), _overlay.parts.clear();
    _overlay.letters = _letters.Get();
    const ImDrawData& data = *ImGui::GetDrawData();
    for (int i = 0; i < data.CmdListsCount; ++i) {
        const ImDrawList& list = *data.CmdLists[i];
        // Each list counts its corners and indices from 0. If the first has 4 corners and 6
        // indices, index 2 of the second becomes 6, and the second's first part begins at index 6.
        const auto firstCorner = uint32_t(_overlay.corners.size()), firstIndex = uint32_t(_overlay.indices.size());
        for (const ImDrawVert& corner : list.VtxBuffer)
            _overlay.corners.push_back({{corner.pos.x, corner.pos.y}, {corner.uv.x, corner.uv.y}, corner.col});
        for (const ImDrawIdx index : list.IdxBuffer) _overlay.indices.push_back(firstCorner + index);
        for (const ImDrawCmd& command : list.CmdBuffer) {
            const ImVec4& seen = command.ClipRect;
            if (command.ElemCount > 0 && seen.z > seen.x && seen.w > seen.y)
                _overlay.parts.push_back({firstIndex + command.IdxOffset,
                                          command.ElemCount,
                                          {seen.x, seen.y, seen.z - seen.x, seen.w - seen.y}});
        }
    }
    Overlay::Shown = _overlay.parts.empty() ? nullptr : &_overlay;
}

void ImmediateGui::AfterEachFrame() {
    if (_draw.IsEmpty()) {
        Overlay::Shown = nullptr;
        return BlockGame(false);
    }
    if (!ImGui::GetCurrentContext()) {
        ImGui::CreateContext();
        ImGuiIO& io = ImGui::GetIO();
        io.IniFilename = nullptr;  // windows stand where they are put
        for (const auto& [known, key] :
             {std::pair(ImGuiKey_LeftArrow, Key::Left), std::pair(ImGuiKey_RightArrow, Key::Right),
              std::pair(ImGuiKey_Home, Key::Home), std::pair(ImGuiKey_End, Key::End),
              std::pair(ImGuiKey_Delete, Key::Delete), std::pair(ImGuiKey_Backspace, Key::Backspace),
              std::pair(ImGuiKey_Enter, Key::Enter), std::pair(ImGuiKey_Escape, Key::Escape)})
            io.KeyMap[known] = int(key);
        io.SetClipboardTextFn = [](void*, const char* text) { Window::Copy(text); };
        Style();
    }
    LoadFonts();
    TakeInput();
    ImGui::NewFrame();
    _draw.ForEach([this](const Draw& draw) { Log::Guarded([&] { draw(); }, this); });
    ImGui::Render();
    TakePicture();
    BlockGame(ImGui::GetIO().WantCaptureMouse);
}

// A press on a window is none on the game's buttons behind it; each scene may have others.
void ImmediateGui::BlockGame(bool isBlocked) {
    using TovakEngine::UIInputBlocker;
    // Gives the block back when it is no longer wanted, or when it was lost elsewhere, as may
    // happen with a new scene; in that case the lines below ask for it anew.
    if (_isBlocking && !(isBlocked && UIInputBlocker::_pIsInputBlocked())) {
        UIInputBlocker::RequestInputBlocked(false, this);
        _isBlocking = false;
    }
    if (!isBlocked || _isBlocking || !EventSystem::Current()) return;
    UIInputBlocker::RequestInputBlocked(true, this);
    _isBlocking = true;
}

void ImmediateGui::OnDestruction() {
    // Shown may point into this component and must not outlive it.
    Overlay::Shown = nullptr;
    if (ImGui::GetCurrentContext()) ImGui::DestroyContext();
}

constexpr float DragBegins = 12;  // pixels

bool ImmediateGui::IsDragging() {
    const float way = ImGui::GetIO().MouseDragMaxDistanceSqr[0];
    // ImGui gives the squared distance, so twelve pixels mean 144.
    return way > DragBegins * DragBegins;
}

void ImmediateGui::ScrollByDragging() {
    const ImGuiIO& io = ImGui::GetIO();
    const ImVec2 begin = io.MouseClickedPos[0], place = ImGui::GetWindowPos(), size = ImGui::GetWindowSize();
    // The strip of the scrollbar is left out, as ImGui moves that one itself.
    const bool beganHere =
        Rect{place.x, place.y, size.x - ImGui::GetStyle().ScrollbarSize, size.y}.Contains({begin.x, begin.y});
    // A finger that goes 5 pixels down lowers the scroll by 5, so the content goes along with it.
    if (io.MouseDown[0] && IsDragging() && beganHere) ImGui::SetScrollY(ImGui::GetScrollY() - io.MouseDelta.y);
}
