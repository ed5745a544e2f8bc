#include <gtest/gtest.h>

#include "engine/base/AllocationCount.h"
#include "quarrow/toolkit/lists/ListFixture.h"

namespace Infrastructure {
namespace {

using namespace Engine;

class Lists : public testing::Test, protected ListFixture {
protected:
    explicit Lists(int count = 1000) : ListFixture(count) {
        heard +=
            list.OnElementClicked.Subscribe([this](int place, RectTransform&) { tapped.push_back(place); });
        heard += list.OnElementShown.Subscribe([this](int place) { shown.push_back(place); });
    }

    Vec2 Middle() const { return list.GetRectTransform().WorldRect().Center(); }
    float Scrolled() const { return list.ElementsRoot().Rectangle().AnchoredPosition().y; }
    void Fling(float way) {
        Press(Middle());
        for (int i = 1; i <= 6; ++i) Move(Middle() + Vec2(0, way * static_cast<float>(i) / 6));
        Release(Middle() + Vec2(0, way));
    }
    void ShowFrame() {
        Frame();
        ui.Compose();
    }

    std::vector<int> tapped, shown;
    Subscriptions heard;
};

// list.png beside the test program shows where the fling ended.
TEST_F(Lists, AFlingRollsThroughRowsThatAreToldAsTheyComeAndCanBeTapped) {
    Frame();
    EXPECT_TRUE(shown.empty()) << "nothing is told before the screen has scrolled to where it begins";
    list.Scroll(false, {0, 0});
    Frame();
    EXPECT_EQ(shown.size(), 11u) << "only what is in sight";

    for (int i = 0; i < 5; ++i) Fling(700);
    float letGo = Scrolled();
    Pass(5);
    EXPECT_GT(Scrolled(), letGo + 1000) << "it rolls on";
    EXPECT_TRUE(tapped.empty()) << "a drag is no tap";
    for (size_t i = 0; i < shown.size(); ++i) ASSERT_EQ(shown[i], static_cast<int>(i));

    int seen = shown.back() - 4;
    EXPECT_GT(seen, 30);
    TestScreen::Tap(list.Element(seen).Object());
    Pass(0.5f);
    EXPECT_EQ(tapped, std::vector{seen});

    Fling(700);
    Press(Middle());
    float held = Scrolled();
    Pass(0.2f);
    EXPECT_EQ(Scrolled(), held) << "it stands still under the finger";
    Release(Middle());

    shown.clear();
    list.Scroll(true, {0, 0});
    Pass(1.1f);
    EXPECT_EQ(Scrolled(), 0);
    EXPECT_EQ(std::ranges::count(shown, 0), 2)
        << "once on the way, and once more when it may be dragged again";
    SavePicture("list.png");
    world.CheckTree();
}

TEST_F(Lists, ScrollingTakesNoMemoryWhereThePlayerHasBeen) {
    auto roll = [this](float speed) {
        list.ScrollRect().SetVelocity({0, speed});
        for (int i = 0; i < 120; ++i) ShowFrame();
    };
    for (int i = 0; i < 2; ++i) {
        roll(4000);
        roll(-4000);
    }
    uint64_t before = AllocationCount();
    roll(3000);
    EXPECT_GT(Scrolled(), 1000);
    EXPECT_EQ(AllocationCount(), before);
}

TEST_F(Lists, CanBeDraggedAfterItWasClosedInTheMiddleOfAScroll) {
    list.Scroll(true, {0, 5000});
    Pass(0.5f);
    tray.Object().SetActive(false);
    Frame();
    tray.Object().SetActive(true);
    float before = Scrolled();
    Fling(700);
    EXPECT_GT(Scrolled(), before + 500);
}

struct FewLists : Lists {
    FewLists() : Lists(5) {}
    std::vector<int> Order() const {
        std::vector<int> order;
        for (int i = 0; i < list.Count(); ++i) {
            order.push_back(list.Element(i).ElementDatasource());
            EXPECT_EQ(list.Element(i).Object().SiblingIndex(), i);
        }
        return order;
    }
};

TEST_F(FewLists, RowsComeGoAndChangePlaces) {
    AddRank(10, 2);
    AddRank(11, 99);
    EXPECT_EQ(Order(), (std::vector{0, 1, 10, 2, 3, 4, 11}));
    list.MoveElementToIndex(list.Element(0), 3);
    list.MoveElementToIndex(list.Element(5), 1);
    EXPECT_EQ(Order(), (std::vector{1, 4, 10, 2, 0, 3, 11}));
    list.RemoveElement(list.Element(2));
    Frame();
    EXPECT_EQ(Order(), (std::vector{1, 4, 2, 0, 3, 11}));
    list.Clear();
    Frame();
    EXPECT_TRUE(list.ElementsRoot().Children().empty());
    list.RefreshVerticalLayout();
    EXPECT_EQ(list.GetPosition(3), 0);
}

// Five rows of 200 in a window of 600.
TEST(ListPositions, BringARowIntoSightAsFarAsTheListReaches) {
    struct Case {
        const char* what;
        bool isReversed;
        ScrollListSpec spec;
        std::vector<int> hidden;
        int row;
        float offset;
        float position;
    };
    const ScrollListSpec airy{.padding = {0, 0, 30, 50}, .spacing = 10};
    for (const Case& test : {
             Case{"the first row", false, {}, {}, 0, 0, 0},
             {"further than the list reaches", false, {}, {}, 4, 0, 400},
             {"nearer than its beginning", false, {}, {}, 1, 300, 0},
             {"in the middle", false, {}, {}, 3, 300, 300},
             {"below padding and one gap", false, airy, {}, 2, 0, 440},
             {"a hidden row takes no room", false, airy, {1}, 2, 0, 230},
             {"from the bottom", true, {}, {}, 1, 0, -200},
             {"from the bottom, too far", true, {}, {}, 4, 0, -400},
             {"from the bottom, with air", true, airy, {}, 1, 0, -250},
         }) {
        SCOPED_TRACE(test.what);
        TestStage screen;
        SceneObject& window = Place(screen.canvas.AddChild("List")).Size(500, 600);
        auto& list = AddScrollElementList<int>(AddScrollWindow(window), test.spec);
        for (int i = 0; i < 5; ++i) {
            SceneObject& row = Place(list.ElementsRoot().AddChild("Row")).Size(500, 200);
            list.AddElement(row.Add<ScrollElement<int>>(i));
        }
        for (int i : test.hidden) list.Element(i).Object().SetActive(false);
        test.isReversed ? list.RefreshVerticalLayoutReversed() : list.RefreshVerticalLayout();
        float position = list.GetPosition(test.row, test.offset);
        EXPECT_FLOAT_EQ(position, test.position);

        // Where a row will be is known before the list gets there, so that things can fly to it.
        const RectTransform &rect = list.Element(4).GetRectTransform(), &view = window.Rectangle();
        Vec2 expected = list.GetFutureLocalYPositionInViewport(view, rect, position);
        list.Scroll(false, {0, position});
        screen.Pass(1);
        EXPECT_FLOAT_EQ(list.ElementsRoot().Rectangle().AnchoredPosition().y, position) << "it stays there";
        EXPECT_LT(glm::distance(Vec2(view.PointToLocal(rect.Position())), expected), 0.01f);
    }
}

}  // namespace
}  // namespace Infrastructure
