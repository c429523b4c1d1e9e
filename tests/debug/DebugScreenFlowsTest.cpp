/*
 * Checks the developers' picture of the open screens by reading the drawn corners back from the
 * overlay and turning them into short texts of position and length.
 */
#include "debug/draw/DebugScreenFlows.h"

#include <gmock/gmock.h>

#include "debug/ImmediateGui.h"
#include "presentation/screens/TestScreens.h"
#include "runtime/picture/Overlay.h"

// Each box as "column, line: number of letters".
static std::vector<std::string> Boxes() {
    constexpr uint32_t Ground = 0x80000000;
    std::vector<std::string> boxes;
    const std::vector<Overlay::Corner>& corners = Overlay::Shown->corners;
    for (size_t i = 0; i < corners.size();) {
        const Vec2 place = corners[i].place / ImmediateGui::Scale() - Vec2{25, 25};
        int letters = 0;
        // Four corners make one quad. The first quad of a box is its ground; those after it are
        // letters, until the ground colour begins the next box.
        for (i += 4; i < corners.size() && corners[i].colour != Ground; i += 4) ++letters;
        boxes.push_back(Format("{0}, {1}: {2}", place.x / 180, place.y / 25, letters));
    }
    return boxes;
}

TEST_F(ScreensTest, DevelopersSeeAllFlowsAndWhereTheyLeadBackTo) {
    for (const char* name : {"Hut", "Shop", "Chart"}) Show(Make(name));
    TestScreen& popup = Make("Parrot", {9});
    popup._pDepth(10);
    facade->ShowPopupOverlay(popup);
    ImmediateGui::Add(&DebugScreenFlows::DebugRender);
    Step(2);
    EXPECT_THAT(Boxes(), testing::ElementsAre("0, 1: 5", "0, 3: 4", "0, 4: 3", "1, 0.5: 6", "1, 1.5: 4"));
    ImmediateGui::Remove(&DebugScreenFlows::DebugRender);
}
