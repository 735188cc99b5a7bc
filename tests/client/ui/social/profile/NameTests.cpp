#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/social/profile/ChangeNameScreen.h"
#include "client/ui/social/profile/LocalProfanityFilter.h"
#include "client/ui/social/profile/ProfilePictureSelectScreen.h"
#include "engine/core/Scene.h"
#include "tests/support/GameStage.h"

#include <gtest/gtest.h>

namespace {

TEST(LocalProfanityFilter, SeesThroughRespellingsAndKnowsNoWordBoundaries)
{
    for (const char* text : {"D.A.M N", "$h!7", "ƒu(k", "Red Shoe", "torpedo", "prøn", "da2mn"})
        EXPECT_FALSE(LocalProfanityFilter::Validate(text)) << text;
    for (const char* text : {"", " ... 野球", "Sunny Otters", "Classic Bass", "d4mn", "pr0n", "kyrpä"})
        EXPECT_TRUE(LocalProfanityFilter::Validate(text)) << text;
}

TEST(LocalProfanityFilter, StripsByCharacterAndNotByByte)
{
    EXPECT_EQ(LocalProfanityFilter::stripSentence("Ææ Øø ßÞþ 69 €Š\u008A\u008C😀", false), "aeao0bpbggsce");
    EXPECT_EQ(LocalProfanityFilter::stripSentence(R"((A-b)\)", false), "kab");
    EXPECT_EQ(LocalProfanityFilter::stripSentence(R"((A-b)\)", true), R"((a-b)\)");
}

TEST(ChangeName, ARefusedNameCanBeTriedAgainAndASecondChangeCostsGems)
{
    GameStage game(Player::Rich);
    const auto gems = [] { return GameStage::State()->Currency().GetBalance("Premium"); };
    const std::string oldName = GameStage::State()->User().GetName();
    ASSERT_TRUE(GameStage::State()->User().HasChangedName());
    const int64_t before = gems();
    int changes = 0;
    ChangeNameScreen::Show([&] { ++changes; });
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#buyButton"));

    for (const auto& [name, message] : {std::pair{"Dam n", "not fit for"}, {"   ", "could not be saved"}}) {
        game.Type(name);
        game.Tap("#buyButton");
        game.See(message);
        game.Tap("#okButton");
        game.Run(0.5);
        EXPECT_EQ(GameStage::State()->User().GetName(), oldName);
    }
    EXPECT_EQ(changes, 0);

    game.Type(" Night Owls ");
    game.Tap("#buyButton");
    game.SeeNo("Team Name");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(GameStage::State()->User().GetName(), "Night Owls");
    EXPECT_EQ(gems(), before - 100);
}

TEST(ProfilePictureSelect, OnlyContinueKeepsTheChoice)
{
    GameStage game(Player::Rich);
    const auto chosen = [] {
        const auto user = GameStage::State()->User();
        return user.GetProfilePicture().second + "/" + user.GetProfilePortrait();
    };
    for (const auto& [button, expected] :
         {std::pair{"#closeButton", "Pitcher1/portrait_gold"}, {"Continue", "none/"}}) {
        ProfilePictureSelectScreen::Show();
        ProfilePictureSelectScreen::Instance()->SetProfilePicture("none");
        game.Tap("Frames");
        game.Tap("None");
        game.Tap(button);
        game.SeeNo("Your Team");
        EXPECT_EQ(chosen(), expected);
    }
    EXPECT_TRUE(GameStage::State()->User().GetNewPortraits().empty());
}

TEST(ProfilePictureSelect, ANewNameKeepsThePictureThatWasChosenBefore)
{
    GameStage game(Player::Rich);
    ProfilePictureSelectScreen::Show();
    ProfilePictureSelectScreen::Instance()->SetProfilePicture("none");
    game.Tap("#enterNameButton");
    game.Run(1);
    game.Type("Night Owls");
    game.Tap("#buyButton");
    game.SeeNo("Your Team");
    EXPECT_EQ(GameStage::State()->User().GetProfilePicture().second, "none");
}

TEST(ProfilePictureSelect, SigningInChoosesThePlayersOwnPictureWhichCanThenBeChosenAgain)
{
    for (const bool choosesAgain : {false, true}) {
        GameStage game(Player::Calm);
        ProfilePictureSelectScreen::Show();
        game.Tap("Sign In");
        game.Tap("#connectButton");
        game.Tap("Collect");
        game.Tap("#closeButton");
        game.SeeNo("Sign In");
        if (choosesAgain) {
            ProfilePictureSelectScreen::Instance()->SetProfilePicture("none");
            Scenes::FindComponent<ProfilePictureSelector>()->OnPressed();
        }
        game.Tap("Continue");
        EXPECT_EQ(GameStage::State()->User().GetProfilePicture().second, "Facebook");
    }
}

} // namespace
