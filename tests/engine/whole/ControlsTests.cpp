/*
 * Builds one screen from JSON that holds a button, toggles, a slider, a text input, a drop-down
 * list and pages, plays input on it, and compares pixels before and after. The screen refers to
 * the templates Label and Choice, so the test writes these to the stage before it instantiates
 * anything. Pixels are looked up at the positions of named objects, and the texts and values that
 * a picture cannot tell are read from the components.
 */
#include "engine/assets/Templates.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/TextInput.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "tests/engine/controls/ControlsTest.h"
#include "tests/engine/whole/Pictures.h"

namespace engine {
namespace {

using namespace Colors;

// A "#" refers to an object by its id, also before that object appears: the button names the pages
// that come last.
constexpr const char* kScreen = R"({"name": "Screen",
    "Canvas": {}, "CanvasScaler": {}, "Graphic": {"color": "#14264DFF"},
    "ColumnLayout": {"spacing": 50, "padding": {"left": 90, "right": 90, "top": 90},
     "controlWidth": true, "controlHeight": false, "expandWidth": true, "expandHeight": false}, "children": [
    {"name": "Title", "Text": {"text": "Every <color=#F2B632>control</color>", "style": {"size": 80}}},
    {"name": "Button", "size": [0, 140],
     "Image": {"type": "Sliced"}, "Button": {"onClick": [{"on": "#pages", "op": "NextPage"}]},
     "children": [{"template": "Label", "Text": {"text": "Next page"}}]},
    {"id": "group", "name": "Toggles", "ToggleGroup": {}, "RowLayout": {"spacing": 40}, "children": [
        {"template": "Choice", "name": "First", "Toggle": {"isOn": true, "group": "#group"}},
        {"template": "Choice", "name": "Second", "Toggle": {"group": "#group"}}]},
    {"name": "Slider", "size": [0, 60],
     "Graphic": {"color": "#808080FF"}, "Slider": {"fill": "#fill", "handle": "#handle"}, "children": [
        {"id": "fill", "at": "Fill", "Graphic": {"color": "#00FF00FF"}},
        {"id": "handle", "name": "Handle", "size": [50, 30], "Graphic": {}}]},
    {"name": "Name", "Graphic": {}, "TextInput": {"label": "#name"},
     "children": [{"template": "Label", "id": "name"}]},
    {"name": "Language", "Graphic": {},
        "DropDown": {"captionText": "#caption", "listColor": "#D0D8E8FF",
         "options": [{"text": "English"}, {"text": "Deutsch"}, {"text": "Español"}]},
     "children": [{"template": "Label", "id": "caption"}]},
    {"id": "pages", "name": "Pages", "size": [0, 600],
     "RectClip": {}, "ScrollView": {"content": "#content", "vertical": false}, "PageSnap": {}, "children": [
        {"id": "content", "at": "LeftDown", "size": 1800,
         "RowLayout": {"controlWidth": true, "controlHeight": true, "expandWidth": true, "expandHeight": true}, "children": [
            {"Graphic": {"color": "#FF0000FF"}},
            {"Graphic": {"color": "#0000FFFF"}}]}]}]})";

constexpr const char* kLabel = R"({"at": "Fill",
    "Text": {"color": "#000000FF", "style": {"size": 54}}})";

// The mark covers the middle 60 units, so the pixel at the centre is green when the toggle is on
// and white when it is off. Both toggles use this template, and each finds its own mark.
constexpr const char* kChoice = R"({"Graphic": {}, "Toggle": {"checkMark": "#mark"},
    "children": [{"id": "mark", "size": 60, "Graphic": {"color": "#00FF00FF"}}]})";

constexpr Color kBackground = Color::FromBytes(0x14, 0x26, 0x4D, 0xFF);

// White, in a red frame of 8 pixels.
Ref<Sprite> FramedSprite()
{
    const Ref<Texture> texture = CreateAsset<Texture>(32, 32, kRed);
    for (int x = 8; x < 24; ++x)
        for (int y = 8; y < 24; ++y)
            texture->SetPixel(x, y, kWhite);
    const Ref<Sprite> sprite = CreateAsset<Sprite>(texture);
    // The border of 12 holds the whole red frame of 8 and 4 pixels of white, so slicing stretches
    // white alone and the frame keeps its width.
    sprite->border = {12, 12, 12, 12};
    return sprite;
}

// The world position serves directly as a screen point, which works because the canvas has the
// resolution of the screen.
Vector3 PlaceOf(const char* path, Vector3 offset = {})
{
    return Scenes::FindObject(path)->GetTransform()->Position() + offset;
}

TEST_F(ControlsTest, AScreenWithEveryControlShowsWhatThePlayerDid)
{
    stage.WriteContent("resources/Label.template", kLabel);
    stage.WriteContent("resources/Choice.template", kChoice);
    const Ref<SceneObject> screen = Instantiate(Templates::Parse(kScreen));
    // The button holds the one Image in kScreen; the other coloured parts are plain Graphics, so
    // the search cannot hit them.
    screen->GetComponentInChildren<Image>()->SetSprite(FramedSprite());
    stage.Frame();

    const Ref<Texture> before = Picture("controls-before");
    // The button reaches 450 to either side. At -446 the point lies 4 pixels inside the edge,
    // within the red frame; at -430 it lies 20 pixels inside, past the border.
    EXPECT_EQ(ColorAt(before, PlaceOf("Button", {-446, 0, 0})), kRed);
    EXPECT_EQ(ColorAt(before, PlaceOf("Button", {-430, 0, 0})), kWhite);
    EXPECT_EQ(ColorAt(before, PlaceOf("First")), kGreen);
    EXPECT_EQ(ColorAt(before, PlaceOf("Pages")), kRed);
    // This point is 30 pixels outside Pages, where the blue second page would show if the content
    // were not clipped.
    EXPECT_EQ(ColorAt(before, PlaceOf("Pages", {480, 0, 0})), kBackground);

    // Dropping the handle on the middle of the slider fills it by half. The handle is 50 wide, so
    // the points at -50 and 50 are clear of it and show the fill and the bare track.
    Play(InputScript()
             .Tap("Button")
             .Tap("Second")
             .Drag("Handle", "Slider")
             .Tap("Name")
             .Type("Slugger")
             .Press(Key::Enter));
    // The options lie in a list below Language, so Language is tapped first. Option 1 counts from
    // zero and is the second entry.
    Play(InputScript().Tap("Language").Tap("Language/List/View/Options/1").Tap("Language").Wait(1));

    const Ref<Texture> after = Picture("controls-after");
    EXPECT_EQ(ColorAt(after, PlaceOf("First")), kWhite);
    EXPECT_EQ(ColorAt(after, PlaceOf("Second")), kGreen);
    EXPECT_EQ(ColorAt(after, PlaceOf("Slider", {-50, 0, 0})), kGreen);
    EXPECT_NE(ColorAt(after, PlaceOf("Slider", {50, 0, 0})), kGreen);
    // Pages is 600 high, so -250 is still 50 above its lower edge.
    EXPECT_EQ(ColorAt(after, PlaceOf("Pages", {0, -250, 0})), kBlue);
    EXPECT_EQ(screen->GetComponentInChildren<TextInput>()->GetText(), "Slugger");
    EXPECT_EQ(screen->GetComponentInChildren<DropDown>()->Value(), 1);
}

} // namespace
} // namespace engine
