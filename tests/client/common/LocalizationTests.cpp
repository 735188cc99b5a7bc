/*
 * Looks up terms, position texts and translated pictures, using the shipped content.
 */
#include "client/common/Localization.h"
#include "client/startup/LocBundlesManager.h"
#include "engine/render/Sprite.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

TEST(Localization, AMissingTermIsLoggedAndGivesTheDefaultOrItself)
{
    Stage stage(Stage::Content::Shipped);
    EXPECT_EQ(Localization::Get("GDPR_ACCEPT", "Unused"), "Accept");
    EXPECT_EQ(Localization::Get("NO_SUCH"), "NO_SUCH");
    // An empty default is still a default: it is returned as it is, not replaced by the term. Both
    // failed lookups are logged.
    EXPECT_EQ(Localization::Get("NO_SUCH", ""), "");
    EXPECT_EQ(stage.TakeErrors(), std::vector<std::string>(2, "Term NO_SUCH is not localized."));
}

TEST(Localization, PositionsHaveTheirEnglishEndings)
{
    Stage stage(Stage::Content::Shipped);
    // The numbers 11 to 13 and 112 take "th" despite their last digits. atoi stops at the letters,
    // so each text supplies both input and expectation.
    for (const char* text :
         {"1st", "2nd", "3rd", "4th", "10th", "11th", "12th", "13th", "21st", "112th", "1003rd", "0th", "-1th"})
        EXPECT_EQ(LocalizationUtility::GetPositionText(std::atoi(text)), text);
}

TEST(Localization, ATermCanNameAPictureOfTheBundles)
{
    Stage stage(Stage::Content::Shipped);
    stage.Add<LocBundlesManager>();
    // The translation is the name of the sprite, here "trophy", so another language could show
    // another picture.
    Translations::ReplaceTable("Key,English [en]\nArt/Prize,trophy\n");
    EXPECT_EQ(LocalizationUtility::GetObjectTranslation<Sprite>("Art/Prize")->Name(), "trophy");
    EXPECT_FALSE(LocalizationUtility::GetObjectTranslation<Sprite>(""));
}

} // namespace
