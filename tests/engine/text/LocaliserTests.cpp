#include "engine/assets/Templates.h"
#include "engine/base/Strings.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Localiser.h"
#include "engine/text/Text.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class LocaliserTest : public testing::Test {
protected:
    LocaliserTest()
    {
        Translations::ReplaceTable("Key,English [en],Spanish [es]\nPLAY,Play,Jugar\nRUNS,# runs,# carreras");
    }

    static Ref<Text> BoundTo(const std::string& term)
    {
        return Instantiate(Templates::Parse(R"({"Text": "own", "Localiser": ")" + term + "\"}"))->GetComponent<Text>();
    }

    Stage stage;
};

TEST_F(LocaliserTest, ALanguageSwitchRewritesABoundAndAFormattedText)
{
    const Ref<Text> bound = BoundTo("PLAY");
    const Ref<Text> formatted = BoundTo("RUNS");
    const Ref<Text> unbound = BoundTo("");
    int notices = 0;
    formatted->GetComponent<Localiser>()->onLocalised.Add(
        [&] { formatted->SetText(Replace(formatted->GetText(), "#", "3")); });
    unbound->GetComponent<Localiser>()->onLocalised.Add([&] { ++notices; });
    EXPECT_EQ(bound->GetText(), "Play");

    Translations::SetCurrentLanguage("Spanish");
    EXPECT_EQ(bound->GetText(), "Jugar");
    EXPECT_EQ(formatted->GetText(), "3 carreras");
    EXPECT_EQ(unbound->GetText(), "own");
    EXPECT_EQ(notices, 1);
}

TEST_F(LocaliserTest, ShowingAgainWritesOnlyWhatChangedMeanwhile)
{
    const Ref<Text> text = BoundTo("PLAY");
    const auto afterHiding = [&](const std::function<void()>& meanwhile) {
        text->Owner()->SetActive(false);
        meanwhile();
        text->Owner()->SetActive(true);
        return text->GetText();
    };
    EXPECT_EQ(afterHiding([&] { text->SetText("Play in 3"); }), "Play in 3");
    EXPECT_EQ(afterHiding([] { Translations::SetCurrentLanguage("Spanish"); }), "Jugar");
    EXPECT_EQ(afterHiding([] { Translations::ReplaceTable("Key,Spanish [es]\nPLAY,Juega"); }), "Juega");
}

TEST_F(LocaliserTest, SettingTheTermAgainRestoresTheText)
{
    const Ref<Text> text = BoundTo("PLAY");
    const Ref<Localiser> localiser = text->GetComponent<Localiser>();
    text->SetText("Sold out");
    localiser->SetTerm(localiser->Term());
    EXPECT_EQ(text->GetText(), "Play");

    localiser->SetTerm("UNKNOWN");
    EXPECT_EQ(text->GetText(), "UNKNOWN");
}

} // namespace
} // namespace engine
