#include "engine/assets/TextAsset.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/Component.h"
#include "engine/localisation/Translations.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

constexpr std::string_view kChinese = "Chinese (Simplified )";

class TranslationsTest : public Test {
protected:
    TranslationsTest()
    {
        stage.WriteContent("resources/Terms.csv", "\xEF\xBB\xBFKey,English [en],Chinese (Simplified ) [zh-CN]\r\n"
                                                  "PLAY,Play,开始\r\n"
                                                  "\r\n"
                                                  "COINS,{0} coins,{0} 金币\n"
                                                  "QUOTED,\"Say \"\"hi\"\",\nthen go\"\n"
                                                  "BLANK,,空\n"
                                                  "RULES,RulesInEnglish,RulesInChinese");
        stage.WriteContent("resources/RulesInEnglish.txt", "built in");
    }

    Stage stage;
};

TEST_F(TranslationsTest, AnswersTheTextOrNoneAndNeverAnError)
{
    const std::pair<std::string_view, std::optional<std::string>> cases[] = {
        {"PLAY", "Play"}, {"QUOTED", "Say \"hi\",\nthen go"}, {"BLANK", {}}, {"", {}}, {"play", {}}, {"Key", {}}};
    for (const auto& [term, text] : cases) {
        EXPECT_EQ(Translations::Find(term), text) << term;
        EXPECT_EQ(Translations::Text(term), text.value_or(""));
    }
    EXPECT_EQ(Translations::FindIn(kChinese, "PLAY"), "开始");
    EXPECT_EQ(Translations::FindIn(kChinese, "QUOTED"), std::nullopt);
    EXPECT_EQ(Translations::FindIn("Chinese", "PLAY"), std::nullopt);
}

TEST_F(TranslationsTest, TellsOfALanguageSwitchOnceAndRemembersItForTheNextRun)
{
    std::vector<std::string> shown;
    Translations::OnChanged().Add([&] { shown.push_back(Format(Translations::Text("COINS"), 5)); });
    EXPECT_THAT(Translations::Languages(), ElementsAre("English", kChinese));

    Translations::SetCurrentLanguage(kChinese);
    Translations::SetCurrentLanguage(kChinese);
    EXPECT_THROW(Translations::SetCurrentLanguage("Chinese (Simplified)"), LookupError);
    EXPECT_THAT(shown, ElementsAre("5 金币"));

    stage.Restart();
    EXPECT_EQ(Translations::CurrentLanguage(), kChinese);
    EXPECT_EQ(Translations::CurrentLanguageCode(), "zh-cn");
}

TEST_F(TranslationsTest, JoinsTheTablesOfAllAreasAndRefusesOneThatRepeatsATerm)
{
    stage.WriteContent("resources/hub/Terms.csv", "Key,French [fr],English [en]\nHOME,Accueil,Home");
    stage.WriteContent("resources/store/Terms.csv", "Key,English [en]\nBUY,Buy\nHOME,Shop");

    EXPECT_EQ(Translations::Find("PLAY"), "Play");
    EXPECT_EQ(Translations::Find("HOME"), "Home");
    EXPECT_EQ(Translations::FindIn("French", "HOME"), "Accueil");
    EXPECT_EQ(Translations::FindIn("French", "PLAY"), std::nullopt);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(AllOf(HasSubstr("store/Terms.csv"), HasSubstr("HOME"))));
}

TEST_F(TranslationsTest, ReplacesAllTermsAndFollowsTheLanguageToItsNewColumn)
{
    int changes = 0;
    Translations::SetCurrentLanguage(kChinese);
    Translations::OnChanged().Add([&] { ++changes; });

    Translations::ReplaceTable("Key,French [fr],English [en],Chinese (Simplified ) [zh-CN]\nQUIT,Quitter,Quit,退出\n");
    EXPECT_EQ(Translations::Find("QUIT"), "退出");
    EXPECT_EQ(Translations::Find("PLAY"), std::nullopt);

    Translations::ReplaceTable("Key,French [fr]\nQUIT,Quitter\n");
    EXPECT_EQ(Translations::Find("QUIT"), "Quitter");
    EXPECT_EQ(changes, 2);
}

TEST_F(TranslationsTest, KeepsTheOldTableWhenTheNewOneIsFaulty)
{
    for (const char* csv :
         {"", "Key\nA", "Key,English\nA,a", "Key,English [en]\nA,\"open", "Key,English [en]\nA,one, two"}) {
        EXPECT_THROW(Translations::ReplaceTable(csv), FormatError) << csv;
        EXPECT_EQ(Translations::Find("PLAY"), "Play");
    }
}

struct Source : Component, TranslatedAssetSource {
    Ref<Object> LoadTranslated(const std::string& name, const AssetKind&) override
    {
        asked.push_back(name);
        return answer;
    }

    std::vector<std::string> asked;
    Ref<TextAsset> answer;
};

TEST_F(TranslationsTest, AsksTheSourcesForATranslatedAssetBeforeTheResources)
{
    const Ref<Source> source = stage.Add<Source>();
    Translations::AddAssetSource(source);
    Translations::AddAssetSource(source);

    EXPECT_FALSE(Translations::FindAsset<TextAsset>(""));
    EXPECT_EQ(Translations::FindAsset<TextAsset>("RULES")->content, "built in");
    EXPECT_THAT(source->asked, ElementsAre("RulesInEnglish"));

    source->answer = CreateAsset<TextAsset>();
    EXPECT_EQ(Translations::FindAsset<TextAsset>("RULES"), source->answer);
    Translations::RemoveAssetSource(source);
    EXPECT_EQ(Translations::FindAsset<TextAsset>("RULES")->content, "built in");
}

} // namespace
} // namespace engine
