/*
 * Writes the names of screens in columns, one for each active flow, onto ImGui's foreground list.
 * DebugRender numbers the flows, DrawFlow chooses the rows, and DrawName turns column and row into
 * pixels.
 */
#include "debug/draw/DebugScreenFlows.h"

#include <imgui/imgui.h>

#include <ranges>

#include "debug/ImmediateGui.h"
#include "presentation/screens/ScreenFacade.h"

namespace {

// A long name is written smaller.
void DrawName(int column, float line, const Ref<ScreenBase>& screen) {
    constexpr float Left = 25, Top = 25, ColumnWidth = 180, LineHeight = 25;
    const float scale = ImmediateGui::Scale(), width = ColumnWidth * scale;
    const ImVec2 from(Left * scale + width * float(column), (Top + LineHeight * line) * scale);
    const std::string name = screen ? screen->_pScreenName() : "null";
    // The limit of 1 keeps short names at the usual size. At a scale of 1, a name 240 wide in the
    // column of 180 is drawn at 0.75 of it.
    const float size = ImGui::GetFontSize() * std::min(width / ImGui::CalcTextSize(name.c_str()).x, 1.f);
    ImDrawList& list = *ImGui::GetForegroundDrawList();
    list.AddRectFilled(from, ImVec2(from.x + width, from.y + LineHeight * scale), IM_COL32(0, 0, 0, 128));
    list.AddText(ImGui::GetFont(), size, from, IM_COL32_WHITE, name.c_str());
}

void DrawFlow(int column, const ScreenFlow& flow) {
    if (flow._pIsTransitioning()) {
        // Rows 0.5 and 1.5 lie evenly about row 1, which a single screen uses, so the history can
        // start at row 3 either way.
        DrawName(column, 0.5f, flow._pTransitionManager()._pScreenIn());
        DrawName(column, 1.5f, flow._pTransitionManager()._pScreenOut());
    } else {
        DrawName(column, 1, flow._pCurrentScreen());
    }
    float line = 3;
    for (const Ref<ScreenBase>& screen : std::views::reverse(flow._pScreenHistory())) DrawName(column, line++, screen);
}

}  // namespace

void DebugScreenFlows::DebugRender() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (!screens) return;
    for (int column = 0; const Ref<ScreenFlow>& flow : screens->_pActiveScreenFlows()) DrawFlow(column++, *flow);
}
