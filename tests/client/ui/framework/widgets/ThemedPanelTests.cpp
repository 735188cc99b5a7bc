#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/ThemedPanel.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Templates.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace {

TEST(ThemedPanel, ShowsWhatTheThemeHasForItsCategoryAndComesBackWithTheNextTheme)
{
    Stage stage;
    stage.WriteContent("resources/Winter.asset", R"({"class": "InterfaceThemeVisualTuning",
        "ThemedElements": [{"Category": "Header", "asset": "snow"}]})");
    stage.WriteContent("resources/Spring.asset", R"({"class": "InterfaceThemeVisualTuning"})");
    stage.WriteContent("resources/snow.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"/>)");
    Tuning::Init();
    // The other tables are missing here.
    stage.TakeErrors();
    const Ref<SceneObject> object = Instantiate(Templates::Parse(
        R"({"DynamicImage": {}, "ThemedPanel": {"ThemeCategory": "Header", "disableObjectOnNoTheme": true}})"));
    const auto image = object->GetComponent<DynamicImage>();

    const struct {
        const char* theme;
        std::string picture;
        bool isActive;
    } steps[] = {{"Winter", "snow", true}, {"Spring", "", true}, {"", "", false}, {"Winter", "snow", true}};
    for (const auto& [theme, picture, isActive] : steps) {
        object->GetComponent<ThemedPanel>()->Setup(theme);
        EXPECT_EQ(image->spriteName(), picture) << theme;
        EXPECT_EQ(image->IsEnabled(), !picture.empty()) << theme;
        EXPECT_EQ(object->IsActiveSelf(), isActive) << theme;
    }
}

} // namespace
