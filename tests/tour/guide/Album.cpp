/*
 * Saves pictures of the frames that tests ask for, and lays them out on sheets when the tests have
 * ended. Add writes the last frame to a file and remembers its caption; TearDown reads the files
 * back by those captions. Without a folder no caption is kept, so TearDown writes nothing and
 * FileOf is never reached with a null folder.
 */
#include "tests/tour/guide/Album.h"

#include "engine/assets/Templates.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/render/Pictures.h"
#include "engine/text/Text.h"
#include "engine/ui/TextureImage.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {

// Goes with the grid in WriteSheet, five columns by two rows. Across, 10 + 4 * 550 + 540 = 2750
// leaves 10 at the right; down, 1025 + 1020 = 2045 fits in 2060.
constexpr size_t kPicturesOnASheet = 10;
constexpr int kSheetWidth = 2760;
constexpr int kSheetHeight = 2060;

constexpr const char* kSheet = R"({"name": "Sheet", "at": "Fill", "Canvas": {}, "Graphic": "@night"})";
constexpr const char* kPlace = R"({"name": "Place", "at": "TopLeft", "size": [540, 1020], "children": [
    {"name": "Caption", "look": "Small OnDark", "at": "TopAcross", "size": 56},
    {"name": "Picture", "at": "Bottom", "size": [540, 960], "TextureImage": {}}]})";

const char* Folder()
{
    return std::getenv("DIAMOND_RALLY_PICTURES");
}

Files::Path FileOf(const std::string& caption)
{
    return Files::Path(Folder()) / (caption + ".png");
}

void WriteSheet(std::span<const std::string> captions, const std::string& name)
{
    Stage stage(Stage::Content::Shipped);
    Screen::SetResolution(kSheetWidth, kSheetHeight);
    const Ref<SceneObject> sheet = Instantiate(Templates::Parse(kSheet));
    for (int i = 0; const std::string& caption : captions) {
        const Ref<SceneObject> place = Instantiate(Templates::Parse(kPlace), sheet);
        const Ref<RectTransform> rect = place->GetRectTransform();
        // Rows count downwards from 0: picture 7 is in column 2, row -1, so it moves 10 + 2 * 550
        // = 1110 across and 1025 down.
        const Vector2 cell{static_cast<float>(i % 5), static_cast<float>(-(i / 5))};
        rect->SetAnchoredPosition(rect->AnchoredPosition() + Vector2{10, 0} + cell * Vector2{550, 1025});
        place->GetComponentInChildren<Text>()->SetText(caption);
        place->GetComponentInChildren<TextureImage>()->SetTexture(Pictures::Decode(Files::ReadBytes(FileOf(caption))));
        ++i;
    }
    stage.Frame();
    Display::SavePicture(FileOf(name));
}

class Sheets : public testing::Environment {
public:
    void TearDown() override
    {
        for (size_t first = 0; first < captions.size(); first += kPicturesOnASheet) {
            // The last sheet may be part full: 23 captions give sheets of 10, 10 and 3.
            const size_t count = std::min(kPicturesOnASheet, captions.size() - first);
            WriteSheet(std::span(captions).subspan(first, count),
                       Format("sheet-{0:00}", first / kPicturesOnASheet + 1));
        }
    }

    std::vector<std::string> captions;
};

// GoogleTest owns and deletes the environment.
Sheets* const s_sheets = static_cast<Sheets*>(testing::AddGlobalTestEnvironment(new Sheets));

} // namespace

void Album::Add(const std::string& caption)
{
    if (!Folder())
        return;
    Display::SavePicture(FileOf(caption));
    s_sheets->captions.push_back(caption);
}
