#pragma once

#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyType.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/core/Object.h"
#include "engine/math/Color.h"

namespace engine {
class Sprite;
}

// The colours and pictures that many screens share: Tuning::uiVisual().
class UIVisualTuning : public Asset {
public:
    // Backgrounds and borders are boxes, so what stands for the sprite of one is its colour.
    using BoxColor = Color;

    struct CurrencyVisualTuning {
        struct CurrencyVisualData {
            std::string LocId;
            GameServer::CurrencyType currencyType{};
            Ref<Sprite> sprite;
            Ref<Sprite> cardSprite;

            BOOST_DESCRIBE_CLASS(CurrencyVisualData, (), (LocId, currencyType, sprite, cardSprite), (), ())
        };

        // The key is the name of a CurrencyType. All but the first throw vtKeyNotFoundException for an unknown one.
        bool HasCurrency(const std::string& currencyKey) const { return orderedCurrencies.Contains(currencyKey); }
        const CurrencyVisualData& GetVisualData(const std::string& currencyKey) const;
        Ref<Sprite> GetCurrencySprite(const std::string& currencyKey) const;
        Ref<Sprite> GetCurrencyCardSprite(const std::string& currencyKey) const;
        const std::string& GetCurrencyLocId(const std::string& currencyKey) const;

        Color priceTextColor = Colors::kWhite;
        Color iapTextColor = Colors::kWhite;
        Color disabledPriceTextColor = Colors::kWhite;
        Color insufficentPriceTextColor = Colors::kRed;
        std::vector<CurrencyVisualData> currencies;
        vtDictionary<std::string, const CurrencyVisualData*> orderedCurrencies;

        BOOST_DESCRIBE_CLASS(CurrencyVisualTuning, (),
                             (priceTextColor, iapTextColor, disabledPriceTextColor, insufficentPriceTextColor,
                              currencies),
                             (), ())
    };

    struct RarityVisualTuning {
        // A card's rarity, its number, or an item's rarity, which reads the card rarity of the same name.
        struct Rarity {
            Rarity(int cardRarity)
                : number(cardRarity)
            {}
            Rarity(GameServer::CardRarities rarity)
                : number(static_cast<int>(rarity))
            {}
            Rarity(GameServer::EquipmentRarities rarity)
                : number(static_cast<int>(rarity) + 1)
            {}

            int number;
        };

        struct RarityVisualData {
            std::string LocTitle;
            GameServer::CardRarities rarity{};
            Color colour;
            Color textColour;
            std::string tokenSprite;
            std::string tokenLocTitle;

            BOOST_DESCRIBE_CLASS(RarityVisualData, (),
                                 (LocTitle, rarity, colour, textColour, tokenSprite, tokenLocTitle), (), ())
        };

        // These throw vtKeyNotFoundException for a rarity without a row.
        const RarityVisualData& GetVisualData(Rarity rarity) const { return *orderedRarity.At(rarity.number); }
        Color GetRarityColour(Rarity rarity) const { return GetVisualData(rarity).colour; }
        Color GetRarityTextColour(Rarity rarity) const { return GetVisualData(rarity).textColour; }
        const std::string& GetRarityTokenSprite(Rarity rarity) const { return GetVisualData(rarity).tokenSprite; }
        std::string GetRarityTitle(Rarity) const;
        std::string GetRarityTokenTitle(Rarity) const;

        std::vector<RarityVisualData> rarities;
        vtDictionary<int, const RarityVisualData*> orderedRarity;

        BOOST_DESCRIBE_CLASS(RarityVisualTuning, (), (rarities), (), ())
    };

    struct CrateVisualTuning {
        enum class CrateType { Free, HomeRun, Reward };

        Color GetCountdownTextColour() const { return countdownTextColor; }
        Color GetReadyTextColour() const { return readyTextColor; }

        Color countdownTextColor = Colors::kWhite;
        Color readyTextColor = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(CrateVisualTuning, (), (countdownTextColor, readyTextColor), (), ())
    };

    struct ScreenVisualTuning {
        struct Sprites {
            struct Buttons {
                BoxColor yellowSprite, darkBlueSprite, lightBlueSprite, disabledSprite;

                BOOST_DESCRIBE_CLASS(Buttons, (), (yellowSprite, darkBlueSprite, lightBlueSprite, disabledSprite), (),
                                     ())
            };

            struct ProgressBars {
                BoxColor yellowSprite, blueSprite, greenSprite, redSprite;

                BOOST_DESCRIBE_CLASS(ProgressBars, (), (yellowSprite, blueSprite, greenSprite, redSprite), (), ())
            };

            Buttons buttons;
            ProgressBars progressBars;

            BOOST_DESCRIBE_CLASS(Sprites, (), (buttons, progressBars), (), ())
        };

        struct UpgradeButton {
            struct UpgradeState {
                Color textColor = Colors::kWhite;
                Color costTextColor = Colors::kWhite;
                BoxColor buttonSprite;

                BOOST_DESCRIBE_CLASS(UpgradeState, (), (textColor, costTextColor, buttonSprite), (), ())
            };

            BoxColor normalProgress, readyProgress;
            UpgradeState ready, insufficent;

            BOOST_DESCRIBE_CLASS(UpgradeButton, (), (normalProgress, readyProgress, ready, insufficent), (), ())
        };

        struct Leaderboard {
            struct LeaderboardEntry {
                Color RankBgColor = Colors::kWhite;
                Color RankTextColor = Colors::kWhite;
                Color EntryBgColor = Colors::kWhite;
                Color EntryTextColor = Colors::kWhite;
                Color ScoreBgColor = Colors::kWhite;
                Color ScoreTextColor = Colors::kWhite;

                BOOST_DESCRIBE_CLASS(LeaderboardEntry, (),
                                     (RankBgColor, RankTextColor, EntryBgColor, EntryTextColor, ScoreBgColor,
                                      ScoreTextColor),
                                     (), ())
            };

            LeaderboardEntry userEntry, entry;

            BOOST_DESCRIBE_CLASS(Leaderboard, (), (userEntry, entry), (), ())
        };

        struct BatSwap {
            Color NoBatsTextColor = Colors::kGray;
            Color SomeBatsTextColor = Colors::kWhite;
            Color BlackSomeBatsTextColor = Colors::kBlack;
            Color RedNoBatsTextColor = Colors::kRed;

            BOOST_DESCRIBE_CLASS(BatSwap, (),
                                 (NoBatsTextColor, SomeBatsTextColor, BlackSomeBatsTextColor, RedNoBatsTextColor), (),
                                 ())
        };

        Color winTextColor, loseTextColor, drawTextColor, highlightTextColor;
        Color defaultTextColor = Colors::kWhite;
        Color errorTextColor = Colors::kRed;
        Color hasSeasonPassColor = Colors::kWhite;
        Sprites sprites;
        UpgradeButton upgradeButton;
        Leaderboard leaderboard;
        BatSwap batSwap;

        BOOST_DESCRIBE_CLASS(ScreenVisualTuning, (),
                             (winTextColor, loseTextColor, drawTextColor, highlightTextColor, defaultTextColor,
                              errorTextColor, hasSeasonPassColor, sprites, upgradeButton, leaderboard, batSwap),
                             (), ())
    };

    struct HudVisualTuning {
        Color userTextColour, opponentTextColour, disabledTextColour, shootButtonTextColour, activePlayerTextColour,
            defaultPlayerTextColour;

        BOOST_DESCRIBE_CLASS(HudVisualTuning, (),
                             (userTextColour, opponentTextColour, disabledTextColour, shootButtonTextColour,
                              activePlayerTextColour, defaultPlayerTextColour),
                             (), ())
    };

    // In seconds.
    struct SpecialOffersVisualTuning {
        float SalesOfferMultiDisplayTime = 10;
        float SalesOfferMultiDisplayDelay = 3;
        float SalesOfferMultiHideTime = 1.5f;

        BOOST_DESCRIBE_CLASS(SpecialOffersVisualTuning, (),
                             (SalesOfferMultiDisplayTime, SalesOfferMultiDisplayDelay, SalesOfferMultiHideTime), (), ())
    };

    // Its pictures are drawn art, which has no texture until it is shown at some size.
    struct FriendsListVisualTuning {
        struct DummyFriend {
            std::string name;
            Ref<Sprite> image;
            int trophies = 0;
            bool sentGift = false;
            bool isNew = false;

            BOOST_DESCRIBE_CLASS(DummyFriend, (), (name, image, trophies, sentGift, isNew), (), ())
        };

        Ref<Sprite> defaultAvatarImage;
        Ref<Sprite> firstMatchAvatarImage;
        std::vector<DummyFriend> dummyFriends;

        BOOST_DESCRIBE_CLASS(FriendsListVisualTuning, (), (defaultAvatarImage, firstMatchAvatarImage, dummyFriends), (),
                             ())
    };

    // The sprites are white, to be tinted with the colours.
    struct PennantVisualTuning {
        Ref<Sprite> pennantLeagueSprite;
        Ref<Sprite> pennantRankSprite;
        std::vector<Color> pennantLeagueColors;
        std::vector<Color> pennantRankColors;

        BOOST_DESCRIBE_CLASS(PennantVisualTuning, (),
                             (pennantLeagueSprite, pennantRankSprite, pennantLeagueColors, pennantRankColors), (), ())
    };

    struct ChatVisualTuning {
        Color oldMessageHeaderColor, playerMessageHeaderColor, newMessageHeaderColor, systemMessageHeaderColor,
            normalMessageBgColor, playerMessageBgColor;

        BOOST_DESCRIBE_CLASS(ChatVisualTuning, (),
                             (oldMessageHeaderColor, playerMessageHeaderColor, newMessageHeaderColor,
                              systemMessageHeaderColor, normalMessageBgColor, playerMessageBgColor),
                             (), ())
    };

    struct GameModeVisualTuning {
        struct BracketData {
            int NextCutoff = 0;
            engine::Color Color;
            BoxColor Background;

            BOOST_DESCRIBE_CLASS(BracketData, (), (NextCutoff, Color, Background), (), ())
        };

        // The best one first.
        std::vector<BracketData> Brackets;
        std::string PennantRaceRulesImage;
        std::string HomeRunBlastRulesImage;

        BOOST_DESCRIBE_CLASS(GameModeVisualTuning, (), (Brackets, PennantRaceRulesImage, HomeRunBlastRulesImage), (),
                             ())
    };

    struct BigSwingRaceVisualTuning {
        struct TrackWidgetData {
            BoxColor SmallTrackGrey, SmallTrackGreen, TrackGrey, TrackGreen, PlayerBorder, DefaultBorder;
            // Sprite names, the top tier first.
            std::vector<std::string> SmallTierIcons, LargeTierIcons;

            BOOST_DESCRIBE_CLASS(TrackWidgetData, (),
                                 (SmallTrackGrey, SmallTrackGreen, TrackGrey, TrackGreen, PlayerBorder, DefaultBorder,
                                  SmallTierIcons, LargeTierIcons),
                                 (), ())
        };

        struct TierChallengeData {
            BoxColor DefaultBackground, CompletedBackground;

            BOOST_DESCRIBE_CLASS(TierChallengeData, (), (DefaultBackground, CompletedBackground), (), ())
        };

        TrackWidgetData TrackWidget;
        TierChallengeData TierChallenge;

        BOOST_DESCRIBE_CLASS(BigSwingRaceVisualTuning, (), (TrackWidget, TierChallenge), (), ())
    };

    void OnLoaded() override;

    CurrencyVisualTuning currency;
    RarityVisualTuning rarity;
    CrateVisualTuning crates;
    ScreenVisualTuning screen;
    HudVisualTuning hud;
    SpecialOffersVisualTuning specialOffers;
    FriendsListVisualTuning friendsList;
    PennantVisualTuning pennant;
    ChatVisualTuning chat;
    GameModeVisualTuning GameMode;
    BigSwingRaceVisualTuning BigSwingRace;

private:
    BOOST_DESCRIBE_CLASS(UIVisualTuning, (Asset),
                         (currency, rarity, crates, screen, hud, specialOffers, friendsList, pennant, chat, GameMode,
                          BigSwingRace),
                         (), ())
};
