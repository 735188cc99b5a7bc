#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/controls/Button.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

struct Tiles : Test, SessionStage {
    Tiles() { LoadSounds(); }

    template<class T>
    static Ref<T> Make(std::string_view templateName)
    {
        return Instantiate(Resources::Find<SceneObject>(templateName))->template GetComponent<T>();
    }

    // Those that show, from the back to the front.
    static std::vector<std::string> Texts(Ref<Component> tile)
    {
        std::vector<std::string> texts;
        for (const Ref<Text>& text : tile->Owner()->GetComponentsInChildren<Text>())
            texts.emplace_back(text->GetText());
        return texts;
    }

    static bool Shows(Ref<Component> tile, std::string_view part)
    {
        return tile->Owner()->FindChild(part)->IsActiveInHierarchy();
    }

    static void SetCoins(int coins)
    {
        const int64_t held = GameServerManager::GetGameStateApi()->Currency().GetBalance("Regular");
        RulesStage::Do("Debug_GrantCurrency", "Regular", std::to_string(coins - held));
    }

    const std::shared_ptr<GameServerManager::GameStateApi> state = GameServerManager::GetGameStateApi();
};

struct CardTile : Tiles {
    const Ref<TestInventoryIcon> tile = Make<TestInventoryIcon>("CardTile");
    const Ref<Button> button = tile->Owner()->AddComponent<Button>();
};

TEST_F(CardTile, TheArrowComesWithTheCardsAndBouncesWithTheCoins)
{
    RulesStage::Do("Debug_GrantCards", "Catcher1", 3);
    SetCoins(0);
    tile->SetCardId(state, "Catcher1");
    EXPECT_THAT(Texts(tile), ElementsAre("Emil Amaro", "Level 1", "C", "$4", "NEW", "3/2"));
    EXPECT_EQ(tile->playerImage->GetSprite()->Name(), "card_catcher1");
    EXPECT_TRUE(tile->upgradeState->Owner()->IsActiveInHierarchy());
    EXPECT_FALSE(Tweens::AnyPlaying(tile->upgradeState));

    SetCoins(20);
    tile->SetRosterPlayer(true, false);
    tile->Refresh();
    EXPECT_TRUE(Tweens::AnyPlaying(tile->upgradeState));
    EXPECT_TRUE(tile->RosterPlayer->IsActiveSelf());
    tile->DecrementCardLevelProgress(2);
    EXPECT_THAT(Texts(tile), Contains("1/2"));
}

TEST_F(CardTile, ItReadsMaxOnceNoMoreCardsAreNeeded)
{
    RulesStage::Do("Debug_GrantCards", "Catcher1", 1000);
    tile->SetCardId(state, "Catcher1");
    EXPECT_THAT(Texts(tile), IsSupersetOf({"Level 1", "MAX"}));
    EXPECT_TRUE(tile->upgradeState->Owner()->IsActiveSelf());

    RulesStage::Do("Debug_SetCardsLevel", "Catcher1", 10);
    tile->Refresh();
    EXPECT_THAT(Texts(tile), IsSupersetOf({"Level 10", "MAX"}));
    EXPECT_FALSE(tile->upgradeState->Owner()->IsActiveSelf());
    EXPECT_EQ(tile->AnimateCardLevelProgress(1, -1, 2), 0);
    EXPECT_EQ(tile->progressBar->GetCurrentProgress(), 1);
}

TEST_F(CardTile, ACardThatIsNotFoundIsGreyAndCannotBeSwappedIn)
{
    tile->SetCardId(state, "Pitcher0");
    EXPECT_THAT(Texts(tile), Contains("Beginner"));
    EXPECT_THAT(Texts(tile), Not(Contains("0/2")));

    tile->SetCardId(state, "Pitcher8");
    EXPECT_THAT(Texts(tile), Contains("0/1"));
    EXPECT_THAT(Texts(tile), AllOf(Contains("Stadium 3"), Not(Contains("Level 1"))));
    EXPECT_TRUE(tile->playerImage->GetMaterial() && tile->lockedState->IsActiveSelf());
    tile->SetSwapState(true);
    EXPECT_FALSE(button->IsInteractable() || tile->swapState->Owner()->IsActiveSelf());

    tile->SetCardId(state, "Pitcher0");
    EXPECT_FALSE(tile->playerImage->GetMaterial() || tile->lockedState->IsActiveSelf());
    EXPECT_TRUE(button->IsInteractable());
}

TEST_F(CardTile, NothingOfTheLastCardRunsOnInARefilledTile)
{
    RulesStage::Do("Debug_GrantCards", "Catcher1", 1);
    tile->SetCardId(state, "Catcher1");
    tile->SetSwapState(true);
    tile->AnimateNewBadge();
    tile->AnimateCardLevelText(2);
    tile->AnimateCardLevelProgress(2, 2, 1);
    Frame(3);
    ASSERT_NE(tile->newBadge->LocalScale().x, 1);

    tile->SetCardId(state, "Pitcher0");
    const std::vector<std::string> texts = Texts(tile);
    EXPECT_FLOAT_EQ(tile->newBadge->LocalScale().x, 1);
    EXPECT_FLOAT_EQ(tile->levelText->GetTransform()->LocalScale().x, 1);
    Stage::Run(1.5);
    EXPECT_EQ(tile->swapState->LocalEulerAngles(), Vector3());
    EXPECT_EQ(Texts(tile), texts);
}

TEST_F(CardTile, TheContextMenuOffersAnUpgradeForCardsAlone)
{
    const auto menu = Make<CardIconContextMenuWidget>("CardIconContextMenuWidget");
    RulesStage::Do("Debug_GrantCards", "Catcher1", 1);
    SetCoins(0);
    menu->Show(state, "Catcher1", tile->GetTransform());
    EXPECT_THAT(Texts(menu), Not(Contains("UPGRADE")));

    RulesStage::Do("Debug_GrantCards", "Catcher1", 1);
    menu->Refresh();
    EXPECT_THAT(Texts(menu), Contains("UPGRADE"));
}

struct EquipmentTile : Tiles {
    const Ref<EquipmentWidget> tile = Make<EquipmentWidget>("EquipmentTile");
};

TEST_F(EquipmentTile, ItGoesFromLockedToWornAndReadyForItsUpgrade)
{
    std::vector<std::string> pressed;
    const auto setUp = [&] {
        tile->Setup(state, "glove_leather", [&](const std::string& id) { pressed.push_back(id); });
    };
    setUp();
    tile->OnCardPressed();
    EXPECT_TRUE(Shows(tile, "lockPanel") && tile->equipmentItem->image()->GetMaterial());
    EXPECT_THAT(TakePlayedSounds(), ElementsAre("event:/Interface/ButtonLocked"));

    RulesStage::Do("Debug_AddTeamXP", 1050);
    RulesStage::Do("Debug_GrantAllEquipment", 3);
    RulesStage::Do("SetActiveEquipment", "glove_leather");
    SetCoins(0);
    setUp();
    tile->OnCardPressed();
    EXPECT_THAT(Texts(tile), IsSupersetOf({"Leather Glove", "Level 1", "$2", "3/2"}));
    EXPECT_EQ(tile->cardBackgroundSprite->spriteName(), "gear_back_pro");
    EXPECT_TRUE(Shows(tile, "activeCheckmark"));
    EXPECT_FALSE(Shows(tile, "lockPanel") || Shows(tile, "progressBar/upgradeIcon"));
    EXPECT_THAT(TakePlayedSounds(), ElementsAre("event:/Interface/SelectCard"));
    EXPECT_THAT(pressed, ElementsAre("glove_leather", "glove_leather"));

    SetCoins(40);
    setUp();
    EXPECT_TRUE(Shows(tile, "progressBar/upgradeIcon"));
}

TEST_F(EquipmentTile, TheChoiceOfNoneKeepsNothingOfTheLastItemAndGivesItAllBack)
{
    tile->Setup(state, "helmet_carbon");
    const std::vector<std::string> texts = Texts(tile);

    tile->Setup(state, "", GameServer::EquipmentType::Helmet);
    EXPECT_THAT(Texts(tile), ElementsAre("None"));
    EXPECT_FALSE(Shows(tile, "lockPanel") || Shows(tile, "highlight"));

    tile->Setup(state, "helmet_carbon");
    EXPECT_EQ(Texts(tile), texts);
    EXPECT_THROW(tile->Setup(state, "top_hat", GameServer::EquipmentType::Helmet), LookupError);
}

} // namespace
