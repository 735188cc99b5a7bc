#pragma once

#include "client/common/vtDictionary.h"
#include "client/match/engine/bot/BotData.h"
#include "engine/core/Object.h"
#include "engine/localisation/Translations.h"

// The look of the knockout tournaments, and the bot on each rung of their ladders: Tuning::eliminationTournament().
class EliminationTournamentTuning : public Asset {
public:
    // Terms whose texts name sprites.
    struct MetaData {
        std::string EventBanner;
        std::string EventHubButton;
        std::vector<std::string> RewardDisplayImagesLoc;

        BOOST_DESCRIBE_CLASS(MetaData, (), (EventBanner, EventHubButton, RewardDisplayImagesLoc), (), ())
    };

    struct BotInfo {
        std::string GetName() const { return Translations::Text(LocName); }

        std::string LocName;
        int teamLevel = 1;
        Ref<BotData> botData;
        std::string pitcherCard;
        int pitcherLevel = 0;
        std::vector<std::string> battingCards;
        std::vector<int> battingCardLevels;

        BOOST_DESCRIBE_CLASS(BotInfo, (),
                             (LocName, teamLevel, botData, pitcherCard, pitcherLevel, battingCards, battingCardLevels),
                             (), ())
    };

    struct MatchInfo {
        BotInfo botInfo;
        int worldIndex = 1;

        BOOST_DESCRIBE_CLASS(MatchInfo, (), (botInfo, worldIndex), (), ())
    };

    struct DifficultyInfo {
        // The rules' key, and the label of its tab.
        std::string Difficulty;
        // From the lowest rung up.
        std::vector<MatchInfo> Matches;

        BOOST_DESCRIBE_CLASS(DifficultyInfo, (), (Difficulty, Matches), (), ())
    };

    struct EliminationTournamentInfo {
        std::string Id;
        MetaData DisplayData;
        std::vector<DifficultyInfo> Difficulties;

        BOOST_DESCRIBE_CLASS(EliminationTournamentInfo, (), (Id, DisplayData, Difficulties), (), ())
    };

    // The first of that key. Both raise a LookupError when there is none.
    const EliminationTournamentInfo& GetVisual(std::string_view key) const;
    const DifficultyInfo& GetVisualDifficultyInfo(std::string_view key, std::string_view difficultyKey) const;

    std::vector<EliminationTournamentInfo> Visuals;

    BOOST_DESCRIBE_CLASS(EliminationTournamentTuning, (Asset), (Visuals), (), ())
};
