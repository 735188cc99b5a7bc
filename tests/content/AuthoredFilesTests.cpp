#include "engine/assets/AssetLibrary.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"
#include "engine/localisation/Translations.h"
#include "engine/math/Color.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

// The keys below which stands what only the theme may say.
std::vector<std::string> StylesIn(const Json& json, const std::string& path = "")
{
    if (path.ends_with(".style.font") || path.ends_with(".style.size"))
        return {path};
    if (json.IsText() && json.AsText().starts_with('#') && Color::TryParse(json.AsText()))
        return {path};

    std::vector<std::string> found;
    if (json.IsArray())
        for (const Json& item : json.Items())
            std::ranges::move(StylesIn(item, path), std::back_inserter(found));
    if (json.IsObject())
        for (const auto& [key, value] : json.Members())
            std::ranges::move(StylesIn(value, path + "." + key), std::back_inserter(found));
    return found;
}

TEST(AuthoredFiles, EveryResourceTermAndLookLoadsWithoutAnError)
{
    Stage stage(Stage::Content::Shipped);
    const FileIndex& resources = Service<AssetLibrary>().BuiltIn().Index();

    for (const std::string& path : resources.Paths())
        EXPECT_TRUE(Resources::Load<Object>(FileIndex::WithoutExtension(path))) << path;
    Resources::ReadEach("Theme", [](std::string_view text) {
        const Json theme = Json::ParseAuthored(text);
        for (const auto& [name, look] : theme.At("looks").Members())
            Templates::Parse(Json(Json::Object{{"name", name}, {"look", name}}).ToText());
    });
    EXPECT_TRUE(Translations::Find("TIMER_FORMAT_DAYS"));
}

TEST(AuthoredFiles, OnlyTheThemeHasColoursFontsAndSizesOfType)
{
    ASSERT_THAT(StylesIn(Json::Parse(R"({"children": [{"Text": {"color": "#FF0000", "style": {"size": 9}}}]})")),
                ElementsAre(".children.Text.color", ".children.Text.style.size"));

    Stage stage(Stage::Content::Shipped);
    const FileIndex content = FileIndex::OfFolder(Folders::Packaged());
    for (const std::string& path : content.Paths()) {
        if (path.ends_with(Templates::kExtension) || path.ends_with(".scene")) {
            EXPECT_THAT(StylesIn(Json::ParseAuthored(Files::ReadText(Folders::Packaged() / path))), IsEmpty()) << path;
        }
    }
}

} // namespace
} // namespace engine
