// The flows of screens, side by side: what each shows, and the screens that it leads back to, the latest first.
#pragma once

namespace DebugScreenFlows {
// Within a drawing: ImmediateGui::Add(&DebugScreenFlows::DebugRender) shows them in each frame.
void DebugRender();
}  // namespace DebugScreenFlows
