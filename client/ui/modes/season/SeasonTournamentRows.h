#pragma once

#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/modes/SeasonTournamentTuning.h"
#include "engine/core/Component.h"

class BatItemDisplayWidget;
class CardPackImageWidget;
class CurrencyText;
class DynamicImage;
class LeaderboardClubInfoWidget;
class PlayerNameWidget;
class ProfilePicture;
class TimerText;

namespace engine {
class Graphic;
class Image;
class Particles;
class Text;
} // namespace engine

// One team of a round's standings.
class SeasonTournamentLeaderboardEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Without a reward's visual the colours stay as they are.
    void SetData(const GameServer::SeasonLeaderboardFunctions::SeasonLeaderboardEntry&, bool isUser,
                 const CrateVisualTuning::RewardVisual*, const std::string& facebookId);
    void PlayVFXEffect();
    void _OnRewardClicked() { onRewardClicked(); }
    void _OnEntryClicked() { onEntryClicked(); }

    Callback<> onRewardClicked;
    Callback<> onEntryClicked;

private:
    void ShowPicture(const GameServer::TeamMetaData&, bool isUser, const std::string& facebookId);
    void Paint(int64_t rank, bool isUser, const CrateVisualTuning::RewardVisual&);

    Ref<PlayerNameWidget> m_nameText;
    Ref<Text> m_winLossText, m_differentialText, m_rankText;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<Graphic> m_rankBg, m_entryBg, m_winLossBg, m_differentialBg;
    Ref<Image> m_rewardImage;
    Ref<LeaderboardClubInfoWidget> m_clubLogoInfo;
    Ref<Particles> m_vfxEffect;

    BOOST_DESCRIBE_CLASS(SeasonTournamentLeaderboardEntry, (Component), (_OnRewardClicked, _OnEntryClicked), (),
                         (m_nameText, m_winLossText, m_differentialText, m_rankText, m_playerAvatar, m_rankBg,
                          m_entryBg, m_winLossBg, m_differentialBg, m_rewardImage, m_clubLogoInfo, m_vfxEffect))
};

// The prize for one place of the final.
class SeasonTournamentRewardEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::string& rewardCrateId, int rank);
    void _OnRewardClicked();

private:
    void PopulateGacha(const std::string& poolId);
    void SetCurrency(const GameServer::CurrencyDict&);
    void SetBats(const vtDictionary<std::string, int>&);

    Ref<CurrencyText> m_rewardCurrency;
    Ref<Text> m_rankText, m_rewardNameText, m_batCountText;
    Ref<DynamicImage> m_batImage;
    Ref<Image> m_rewardImage;
    Ref<Graphic> m_rankBg, m_entryBg;
    std::string m_rewardId;

    BOOST_DESCRIBE_CLASS(SeasonTournamentRewardEntry, (Component), (_OnRewardClicked), (),
                         (m_rewardCurrency, m_rankText, m_rewardNameText, m_batCountText, m_batImage, m_rewardImage,
                          m_rankBg, m_entryBg))
};

// One kind of round: ended, running, or with the time until it begins.
class SeasonTournamentRoundInfoEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The round's state follows when the row is next switched on.
    void SetData(const SeasonTournamentTuning::RoundInfo&);

private:
    void OnEnable() override;
    Routine UpdateTimeRemaining();

    Ref<Text> m_roundTitleText, m_roundDescText, m_roundInfoText;
    Ref<Graphic> m_roundBackground;
    Ref<TimerText> m_roundTimeLeftText;
    Ref<SceneObject> m_timeContainer;
    std::optional<SeasonTournamentTuning::RoundFormat> m_roundFormat;

    BOOST_DESCRIBE_CLASS(SeasonTournamentRoundInfoEntry, (Component), (), (),
                         (m_roundTitleText, m_roundDescText, m_roundInfoText, m_roundBackground, m_roundTimeLeftText,
                          m_timeContainer))
};

// One difficulty to choose, with what it asks for and its first prize.
class SeasonTournamentDifficultyWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(const std::string& eventKey, const std::string& difficulty, const Callback<const std::string&>&);
    void OnSelectClicked() { m_onSelectCallback(m_difficulty); }
    void OnTapCardPack();

private:
    void ShowRequirement(int requiredLevel, Color colorWhenMet);
    void SetCardPack();
    void SetCurrencies();
    void SetBats();

    Ref<Text> m_difficultyText, m_teamLevelRequirementText, m_requirementText;
    Ref<Text> m_premiumCurrencyText, m_regularCurrencyText, m_cardNameText, m_cardPositionText;
    Ref<CurrencyText> m_costText;
    Ref<SceneObject> m_selectButton, m_lockedInfo, m_premiumCurrencyItem, m_regularCurrencyItem;
    Ref<CardPackImageWidget> m_cardPackItem;
    Ref<BatItemDisplayWidget> m_batItem;
    Ref<Image> m_cardItem;
    std::vector<Ref<Graphic>> m_coloredImages;
    Color m_lockedColor = Colors::kGray;

    std::string m_firstPlaceRewardPack;
    std::string m_difficulty;
    Callback<const std::string&> m_onSelectCallback;

    BOOST_DESCRIBE_CLASS(SeasonTournamentDifficultyWidget, (Component), (OnSelectClicked, OnTapCardPack), (),
                         (m_difficultyText, m_teamLevelRequirementText, m_requirementText, m_premiumCurrencyText,
                          m_regularCurrencyText, m_cardNameText, m_cardPositionText, m_costText, m_selectButton,
                          m_lockedInfo, m_premiumCurrencyItem, m_regularCurrencyItem, m_cardPackItem, m_batItem,
                          m_cardItem, m_coloredImages, m_lockedColor))
};
