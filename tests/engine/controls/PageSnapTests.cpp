#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

// Four pages of 400.
struct PageSnapTest : ControlsTest, Tracked {
    PageSnapTest()
    {
        OpenCanvas(R"({"name": "View", "size": [400, 100], "TouchArea": {},
                "ScrollView": {"content": "#pages", "vertical": false}, "PageSnap": {},
            "children": [{"id": "pages", "name": "Pages", "at": "Left",
                "RowLayout": {}, "SizeFitter": {"width": "Preferred"}, "children": [
                {"size": [400, 100]}, {"size": [400, 100]},
                {"size": [400, 100]}, {"size": [400, 100]}]}]})");
        snap = At<PageSnap>("View");
        snap->onPageChanged.Add(this, &PageSnapTest::NotePage);
    }

    void NotePage(int page) { log += std::to_string(page); }
    float X() const { return At<RectTransform>("Pages")->AnchoredPosition().x; }
    void Swipe(float way, double seconds)
    {
        Play(InputScript().Drag(kMiddle, kMiddle + Vector2{way, 0}, seconds).Wait(2));
    }

    Ref<PageSnap> snap;
};

TEST_F(PageSnapTest, ByCodeItJumpsOrGlidesAndTellsInsideTheCall)
{
    snap->onPageChanged.Add(this, &PageSnapTest::NotePage);
    snap->ChangePage(2, PageMove::Snap);
    EXPECT_NEAR(X(), -800, 0.001f);
    snap->ChangePage(1);
    snap->ChangePage(-1);
    snap->ChangePage(snap->PageCount());
    EXPECT_EQ(TakeLog(), "21");

    stage.Frame(3);
    EXPECT_THAT(X(), testing::AllOf(testing::Gt(-800), testing::Lt(-400)));
    stage.Run(2);
    EXPECT_NEAR(X(), -400, 0.001f);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(PageSnapTest, TheWheelNeitherMovesThePagesNorStopsAGlide)
{
    snap->ChangePage(1);
    for (int notch = 0; notch < 5; ++notch) {
        Input::FeedWheel({0, 1}, kMiddle);
        stage.Frame();
    }
    stage.Run(2);
    EXPECT_NEAR(X(), -400, 0.001f);
    EXPECT_EQ(TakeLog(), "1");
}

TEST_F(PageSnapTest, AGlideLeavesOutWhatIsFartherThanItsLongestWay)
{
    snap->longestGlide = 100;
    snap->ChangePage(3);
    EXPECT_NEAR(X(), -1100, 0.001f);
    stage.Run(2);
    snap->ChangePage(1);
    EXPECT_NEAR(X(), -500, 0.001f);
    stage.Run(2);
    EXPECT_NEAR(X(), -400, 0.001f);
}

TEST_F(PageSnapTest, ASwipeTurnsThePageWhenItIsLongOrFast)
{
    const struct {
        float way;
        double seconds;
        int page;
        std::string events;
    } swipes[] = {
        {-150, 2, 0, ""},   {-250, 2, 1, "1"},  {-120, 0.1, 2, "2"},
        {120, 0.1, 1, "1"}, {390, 0.1, 0, "0"}, {300, 0.1, 0, ""},
    };
    for (const auto& swipe : swipes) {
        SCOPED_TRACE(&swipe - swipes);
        Swipe(swipe.way, swipe.seconds);
        EXPECT_EQ(snap->Page(), swipe.page);
        EXPECT_NEAR(X(), -400 * swipe.page, 0.001f);
        EXPECT_EQ(TakeLog(), swipe.events);
    }
}

TEST_F(PageSnapTest, PagesThatFollowTheFingerOnlyALittleTurnByTheSameSwipes)
{
    At<ScrollView>("View")->follow = 0.25f;
    Swipe(-150, 2);
    Swipe(-250, 2);
    Swipe(-120, 0.1);
    EXPECT_EQ(TakeLog(), "12");
    Play(InputScript().Drag(kMiddle, kMiddle + Vector2{200, 0}, 1));
    EXPECT_NEAR(X(), -800, 51);
}

TEST_F(PageSnapTest, AHandlerMaySendItBack)
{
    snap->onPageChanged.Add([this](int) { snap->ChangePage(0); });
    Swipe(-300, 1);
    EXPECT_EQ(TakeLog(), "10");
    EXPECT_NEAR(X(), 0, 0.001f);
}

TEST_F(PageSnapTest, SwitchedOffWithItsScrollViewItStaysOnItsPage)
{
    snap->ChangePage(1);
    stage.Frame();
    At<ScrollView>("View")->SetEnabled(false);
    Swipe(-300, 1);
    EXPECT_NEAR(X(), -400, 0.001f);
    EXPECT_EQ(TakeLog(), "1");
}

TEST_F(PageSnapTest, RecomputingFindsThePageAgainAfterPagesHaveGone)
{
    snap->ChangePage(3, PageMove::Snap);
    Scenes::FindObject("Pages")->Child(0)->Destroy();
    snap->RecomputePages();
    EXPECT_EQ(snap->Page(), 2);
    EXPECT_NEAR(X(), -800, 0.001f);
    EXPECT_EQ(TakeLog(), "3");
}

TEST_F(PageSnapTest, APageChosenWhileHiddenIsInPlaceWhenItShows)
{
    snap->Owner()->SetActive(false);
    snap->ChangePage(2);
    stage.Frame();
    snap->Owner()->SetActive(true);
    stage.Frame();
    EXPECT_NEAR(X(), -800, 0.001f);
    EXPECT_EQ(TakeLog(), "2");
}

} // namespace
} // namespace engine
