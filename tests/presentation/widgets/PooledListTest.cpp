// Long lists that only keep what is seen.
#include "Messages.h"
#include "WidgetsParty.h"
#include "presentation/screens/ScrollingPooledListBase.h"
#include "runtime/interface/InterfaceMasks.h"

namespace {

using namespace TovakEngine;
using testing::ElementsAre;

// Notes what it is asked for: "+3" an element gets a view, "-3" it loses it.
class Sailors : public Component, public ScrollingPooledListBase::IOwner {
    DESCRIBED(Sailors)
public:
    int _pElementCount() const override { return count; }
    void InitialiseElementUI(SceneObject&, int elementIdx) override {
        // Noted before the hook runs, so calls that the hook causes come after this one in the
        // notes.
        Note('+', elementIdx);
        if (onFilled) onFilled(elementIdx);
    }
    void UninitialiseElementUI(SceneObject&, int elementIdx) override { Note('-', elementIdx); }
    std::string TakeCalls() { return std::exchange(calls, ""); }

    // Changing it does not tell the list; OnElementCountChanged or FullReset has to follow.
    int count = 20;
    std::function<void(int)> onFilled;

private:
    void Note(char sign, int elementIdx) { calls += sign + std::to_string(elementIdx) + " "; }
    std::string calls;
};
DESCRIBE(Sailors, Component, count)

// Elements of 100 units with gaps of 10 in a view of 300.
struct PooledListTest : WidgetsParty {
    // Writes the element template first, because the list names it. The text in more follows a
    // comma and must not be empty.
    void Make(const std::string& kind, int count, const std::string& more) {
        assets.Write("templates/Sailor.json", R"({"rect": {"size": [100, 100]}, "components": [{"Image": {}}]})");
        Add(R"({"name": "List", "rect": {"size": [300, 300]}, "components": [{"Sailors": {"count": )" +
            std::to_string(count) + R"(}}, {")" + kind +
            R"(": {"_owner": "#list", "_listElementUITemplate": "Sailor",
                "_listElementUIPoolSize": 6, "_listElementSpacing": 10, )" +
            more + R"(}}], "id": "list"})");
        // Found through the base class, so the same fixture serves lists of both directions.
        list = root->GetBelow<ScrollingPooledListBase>();
        sailors = root->GetBelow<Sailors>();
    }
    std::vector<int> Shown() {
        std::vector<int> shown;
        list->ForEachActiveElement([&](SceneObject& view, int elementIdx) {
            EXPECT_TRUE(view.IsActive());
            shown.push_back(elementIdx);
        });
        // The list walks its views in its own order, which changes as they are reused, so the
        // numbers are sorted for comparing.
        std::sort(shown.begin(), shown.end());
        return shown;
    }
    void ScrollTo(float place) {
        // To go forward the content moves left in a sideways list, but up in a vertical one, hence
        // the different signs.
        Find("Content").SetAnchoredPosition(list->_pScrollAxis() == 0 ? Vec2{-place, 0} : Vec2{0, place});
        Game::Step();
    }

    ScrollingPooledListBase* list = nullptr;
    Sailors* sailors = nullptr;
};

TEST_F(PooledListTest, OnlyWhatComesIntoViewIsFilled) {
    Make("VerticalScrollingPooledList", 20, R"("_listElementAllocPadding": 1, "_listPadding": [5, 7, 20, 30])");
    EXPECT_EQ(sailors->TakeCalls(), "+0 +1 +2 +3 +4 +5 ");
    // Each of the 20 elements takes 110, less the gap after the last, plus 20 above and 30 below:
    // 2240.
    EXPECT_EQ(Find("Content").GetRect().height, 20 * 110 - 10 + 50);
    ScrollTo(220);
    // Five of the six views keep their elements; one is taken from 0 and given to 6.
    EXPECT_EQ(sailors->TakeCalls(), "-0 +6 ");
    ScrollTo(110);
    EXPECT_EQ(sailors->TakeCalls(), "-6 +0 ");
    // 20 of padding and three elements of 110 make 350, negative because the list runs downwards.
    EXPECT_EQ(list->GetElementPosition(3), -350);

    list->OnElementCountChanged();
    // The number is the same, so no view is filled again.
    EXPECT_EQ(sailors->TakeCalls(), "");
    list->FullReset();
    // A full reset gives back all six views and fills them anew. 0 is given back last because it
    // was the last to be filled.
    EXPECT_EQ(sailors->TakeCalls(), "-1 -2 -3 -4 -5 -0 +0 +1 +2 +3 +4 +5 ");

    // The padding lies within the content.
    list->ForEachActiveElement([&](SceneObject& view, int elementIdx) {
        const auto& place = static_cast<RectangleTransform&>(view.transform());
        const Vec3 corner = Find("Content").PointToLocal(place.Corners()[1]);
        // Measured from the middle of the content, whose left edge is at -150; the left padding
        // moves the element 5 inwards.
        EXPECT_NEAR(corner.x, -150 + 5, 0.01f);
        EXPECT_NEAR(corner.y, -20 - 110 * elementIdx, 0.01f);
        // The width follows the view less both side paddings, 288, while the height stays that of
        // the template.
        EXPECT_EQ(place.GetRect().Size(), (Vec2{300 - 5 - 7, 100}));
    });
}

TEST_F(PooledListTest, ScrollsSidewaysUnderAFinger) {
    Make("HorizontalScrollingPooledList", 20, R"("_listElementAllocPadding": 1)");
    Game::Step();
    const Vec2 place = PlaceOf("List");
    Touch(1, place, TouchPhase::Began);
    Touch(1, place - Vec2{115, 0}, TouchPhase::Moved);
    Touch(1, place - Vec2{225, 0}, TouchPhase::Moved);
    EXPECT_THAT(Shown(), ElementsAre(2, 3, 4, 5, 6, 7));
    // Far beyond the start, yet the list still begins with element 0 and asks for no negative
    // ones.
    Touch(1, place + Vec2{900, 0}, TouchPhase::Moved);  // back to the very first
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4, 5));
    // Three elements of 110, without padding, and positive because the list runs to the right.
    EXPECT_EQ(list->GetElementPosition(3), 330);
}

TEST_F(PooledListTest, NothingIsSkippedAtRest) {
    Make("VerticalScrollingPooledList", 20, R"("_listElementAllocPadding": 0)");
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    // Such a tiny offset still counts as the start. Otherwise rounding could drop element 0 while
    // the list stands still.
    ScrollTo(0.001f);
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    ScrollTo(10);
    EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4));
}

TEST_F(PooledListTest, FollowsTheNumberOfElements) {
    Messages messages;
    Make("VerticalScrollingPooledList", 3, R"("_listElementAllocPadding": 1)");
    // Fewer elements than the six views in the pool, so three views stay unused.
    EXPECT_EQ(sailors->TakeCalls(), "+0 +1 +2 ");
    sailors->count = 0;
    list->OnElementCountChanged();
    EXPECT_EQ(sailors->TakeCalls(), "-0 -1 -2 ");
    // Resetting an empty list asks its owner for nothing.
    list->FullReset();
    Game::Step();
    EXPECT_EQ(sailors->TakeCalls(), "");

    sailors->count = 100;
    list->OnElementCountChanged();
    ScrollTo(5000);
    // 5000 / 110 is 45.45, rounded up 46, and the spare element before it makes 45 the first.
    EXPECT_EQ(Shown().front(), 45);
    // What was scrolled away comes back into view.
    sailors->count = 2;
    list->OnElementCountChanged();
    Game::Step();
    EXPECT_THAT(Shown(), ElementsAre(0, 1));
    // Two elements are 210 high and fit into the 300 of the view, so the content returns to its
    // start.
    EXPECT_NEAR(Find("Content").AnchoredPosition().y, 0, 0.01f);
    EXPECT_THAT(messages.texts, ElementsAre());
}

TEST_F(PooledListTest, TheOwnerMayChangeItWhileItIsFilled) {
    Make("VerticalScrollingPooledList", 20, R"("_listElementAllocPadding": 1)");
    sailors->TakeCalls();
    // Shortens the list from within its own filling, while element 1 is being handed out.
    sailors->onFilled = [this](int elementIdx) {
        if (elementIdx != 1) return;
        sailors->count = 3;  // the others turn out to be gone
        list->OnElementCountChanged();
    };
    list->FullReset();
    // Elements 3 to 5 are no longer asked for, and 2 is filled once although the list was changed
    // in between.
    EXPECT_EQ(sailors->TakeCalls(), "-0 -1 -2 -3 -4 -5 +0 +1 +2 ");
}

TEST_F(PooledListTest, AViewThatWasGivenBackShowsNothing) {
    Make("VerticalScrollingPooledList", 20, R"("_listElementAllocPadding": 1)");
    Ref<SceneObject> second;
    list->ForEachActiveElement([&](SceneObject& view, int elementIdx) {
        // Kept for later, so the view is freed after the walk over the views and not during it.
        if (elementIdx == 1) second = view;
    });
    sailors->TakeCalls();
    list->FreeElementUI(*second);
    EXPECT_THAT(Shown(), ElementsAre(0, 2, 3, 4, 5));
    ScrollTo(1000);
    // There is no "-1": the owner hears nothing of a view that was handed back directly, neither
    // then nor when the rest are given back.
    EXPECT_EQ(sailors->TakeCalls(), "-0 -2 -3 -4 -5 +9 +10 +11 +12 +13 +14 ");
}

TEST_F(PooledListTest, ComesBackIntoViewWhenTheWindowGrows) {
    Make("HorizontalScrollingPooledList", 4, R"("_listElementAllocPadding": 0)");
    Game::Step();
    // To the right end: four elements are 430 wide, so the content stands 130 to the left.
    list->_pScrollRect()->SetNormalised({1, 0});
    Game::Step();
    EXPECT_THAT(Shown(), ElementsAre(2, 3));
    // Now wider than the 430 of the content. Nothing is left to scroll, so the first two elements
    // must come back.
    Find("List").SetSize({500, 300});
    Game::Step();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
}

TEST_F(PooledListTest, WithoutAnOwnerItIsEmpty) {
    Make("VerticalScrollingPooledList", 3, R"("_maskSoftness": 12)");
    Add(R"({"name": "Alone", "rect": {}, "components": [{"VerticalScrollingPooledList":
        {"_listElementUITemplate": "Sailor", "_listElementUIPoolSize": 1}}]})");
    Game::Step();
    auto* alone = Find("Alone").Object().Get<ScrollingPooledListBase>();
    alone->FullReset();
    // Fails if even one element is active, since without an owner there is no number of elements
    // to show.
    alone->ForEachActiveElement([](SceneObject&, int) { FAIL(); });
    // The softness applies along the scrolling direction alone, so x stays 0 in a vertical list.
    EXPECT_EQ(root->GetBelow<RectangleMask>()->Softness(), (Vec2{0, 12}));
}

}  // namespace
