#include "engine/controls/Slider.h"
#include "engine/ui/Image.h"
#include "tests/engine/controls/ControlsTest.h"

#include <limits>

namespace engine {
namespace {

using testing::ElementsAre;

// From x = 340 to x = 740.
struct SliderTest : ControlsTest {
    SliderTest()
    {
        OpenCanvas(R"({"name": "Slider", "size": 400,
            "TouchArea": {}, "Slider": {"fill": "#fill", "handle": "#handle"}, "children": [
            {"id": "fill", "name": "Fill", "at": "Fill",
             "Image": {}},
            {"id": "handle", "name": "Handle", "size": 60, "TouchArea": {}}]})");
        slider = At<Slider>("Slider");
        slider->onValueChanged.Add([this](float value) { values.push_back(value); });
    }

    Ref<Slider> slider;
    std::vector<float> values;
};

TEST_F(SliderTest, AsARulerItPlacesFiveMarkersInOneCallAlsoWhileHidden)
{
    slider->Owner()->SetActive(false);
    slider->SetRange(10, 0);
    std::vector<float> markers;
    for (const float rank : {10.f, 7.5f, 5.f, 2.5f, 0.f}) {
        slider->SetValue(rank);
        markers.push_back(slider->GetHandleRect()->Position().x);
    }
    EXPECT_THAT(markers, ElementsAre(340, 440, 540, 640, 740));
}

TEST_F(SliderTest, AWriteClampsAndRoundsAndRaisesTheEventForAChange)
{
    slider->SetRange(10, 0);
    slider->SetWholeNumbers(true);
    for (const float value : {12.f, 10.f, 2.5f, 3.5f, -std::numeric_limits<float>::infinity(), std::nanf("")})
        slider->SetValue(value);
    slider->SetValueQuietly(7);
    slider->SetRange(0, 5);
    EXPECT_THAT(values, ElementsAre(10, 2, 4, 0, 10, 5));
}

TEST_F(SliderTest, FillAndHandleFollowAPressInEachDirection)
{
    const struct {
        SliderDirection direction;
        float value;
        Vector2 handle;
        Vector2 fillSize;
    } cases[] = {
        {SliderDirection::LeftToRight, 0.75f, {100, 0}, {300, 400}},
        {SliderDirection::RightToLeft, 0.25f, {100, 0}, {100, 400}},
        {SliderDirection::BottomToTop, 0.125f, {100, -150}, {100, 50}},
        {SliderDirection::TopToBottom, 0.875f, {100, -150}, {100, 350}},
    };
    for (const auto& c : cases) {
        slider->SetDirection(c.direction);
        slider->SetValue(0.5f);
        Tap(kMiddle + Vector2{100, -150});
        EXPECT_EQ(slider->Value(), c.value);
        EXPECT_EQ(slider->GetHandleRect()->LocalPosition().XY(), c.handle);
        EXPECT_EQ(slider->Fill()->Size(), c.fillSize);
    }
}

TEST_F(SliderTest, AGrabbedHandleDoesNotJump)
{
    Down({-180, 0}), Move({-80, 0}), Up({900, 0});
    EXPECT_THAT(values, ElementsAre(0.25f, 1));
    slider->SetInteractable(false);
    Tap(kMiddle);
    EXPECT_EQ(slider->Value(), 1);
}

TEST_F(SliderTest, AFilledImageIsFilledAndAnExchangedHandleStays)
{
    At<Image>("Fill")->SetType(ImageType::Filled);
    slider->SetValue(0.25f);
    EXPECT_EQ(At<Image>("Fill")->FillAmount(), 0.25f);
    EXPECT_EQ(slider->Fill()->Size().x, 400);

    slider->SetHandleRect(SceneObject::Create("Next", slider->Owner(), TransformKind::Rect)->GetRectTransform());
    slider->SetValue(1);
    EXPECT_EQ(At<Transform>("Handle")->Position().x, 440);
    EXPECT_EQ(At<Transform>("Next")->Position().x, 740);
}

} // namespace
} // namespace engine
