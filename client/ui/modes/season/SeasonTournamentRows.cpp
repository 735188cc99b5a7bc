#include "client/ui/modes/season/SeasonTournamentRows.h"

#include "client/common/Localization.h"
#include "client/common/StringFormatExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/packs/GachaPool.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/season/SeasonDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SeasonTournamentLeaderboardEntry);
REGISTER_CLASS(SeasonTournamentRewardEntry);
REGISTER_CLASS(SeasonTournamentRoundInfoEntry);
REGISTER_CLASS(SeasonTournamentDifficultyWidget);

using namespace GameServer;

namespace {

using Bats = vtDictionary<std::string, int>;

Color Striped(Color color, int64_t rank)
{
    return rank % 2 == 0 ? color : color * 0.9f;
}

CurrencyDict CurrencyIn(const std::string& crateId)
{
    CurrencyDict currency;
    if (!crateId.empty())
        gamestate()->Crates().GetCrateCurrencyGuaranteedReward(crateId, currency);
    return currency;
}

Bats BatsIn(const std::string& crateId)
{
    Bats bats;
    if (!crateId.empty())
        gamestate()->Crates().GetCrateBatRewards(crateId, bats);
    return bats;
}

// The first of the dearest in gems, or the last if none is sold for gems.
std::pair<std::string, int> BestOf(const Bats& bats)
{
    constexpr int64_t kUnpriced = -1;
    std::pair<std::string, int> best;
    int64_t bestPrice = kUnpriced;
    for (const auto& [id, count] : bats) {
        const int64_t price = gamestate()->Bats().GetBaseCost(id).ValueOr(CurrencyType::Premium, kUnpriced);
        if (price > bestPrice || bestPrice == kUnpriced) {
            best = {id, count};
            bestPrice = price;
        }
    }
    return best;
}

} // namespace

void SeasonTournamentLeaderboardEntry::SetData(const SeasonLeaderboardFunctions::SeasonLeaderboardEntry& entry,
                                               bool isUser, const CrateVisualTuning::RewardVisual* reward,
                                               const std::string& facebookId)
{
    const TeamMetaData team = entry.entryData.team_metadata.value_or(TeamMetaData());
    MatchRecord record = entry.record;
    record.UpdateStrings();

    m_vfxEffect->Owner()->SetActive(false);
    m_nameText->SetName(team.Name, team.HasSeasonPass);
    m_rankText->SetText(ToText(entry.entryData.rank));
    m_winLossText->SetText(record.RecordStr);
    m_differentialText->SetText(record.GoalDifferentialStr);
    ShowPicture(team, isUser, facebookId);
    Tournaments::ShowSmallCrate(m_rewardImage, reward);
    if (reward)
        Paint(entry.entryData.rank, isUser, *reward);
    m_clubLogoInfo->Setup(isUser ? ClubStateData::Instance : entry.ClanData());
}

void SeasonTournamentLeaderboardEntry::ShowPicture(const TeamMetaData& team, bool isUser, const std::string& facebookId)
{
    if (isUser)
        return m_playerAvatar->SetupForSide(0, gamestate());
    m_playerAvatar->OpponentSetup(gamestate(), facebookId, team.Name, team.ProfilePicture, team.ProfilePortrait);
}

void SeasonTournamentLeaderboardEntry::Paint(int64_t rank, bool isUser, const CrateVisualTuning::RewardVisual& reward)
{
    const auto& styles = Tuning::uiVisual()->screen.leaderboard;
    const auto& style = isUser ? styles.userEntry : styles.entry;
    m_rankBg->SetColor(reward.bgColor);
    m_nameText->OverrideBaseColor(style.EntryTextColor);
    m_entryBg->SetColor(Striped(style.EntryBgColor, rank));
    m_winLossBg->SetColor(style.ScoreBgColor);
    m_winLossText->SetColor(style.ScoreTextColor);
    m_differentialBg->SetColor(style.ScoreBgColor);
    m_differentialText->SetColor(style.ScoreTextColor);
}

void SeasonTournamentLeaderboardEntry::PlayVFXEffect()
{
    m_vfxEffect->Owner()->SetActive(true);
    m_vfxEffect->Play();
}

void SeasonTournamentRewardEntry::SetData(const std::string& rewardCrateId, int rank)
{
    m_rewardId = rewardCrateId;
    m_rankText->SetText(ToText(rank));
    const auto* visual = Tournaments::VisualOfCrate(rewardCrateId);
    Tournaments::ShowSmallCrate(m_rewardImage, visual);
    m_rewardNameText->SetText(visual ? Localization::Get(visual->NameLoc) : "");
    if (visual) {
        m_rankBg->SetColor(visual->bgColor);
        m_entryBg->SetColor(Striped(Tuning::uiVisual()->screen.leaderboard.entry.EntryBgColor, rank));
    }

    if (Registry::crates_manager.Call("crate_uses_gacha", rewardCrateId).GetBool())
        return PopulateGacha(rewardCrateId);
    SetCurrency(CurrencyIn(rewardCrateId));
    SetBats(BatsIn(rewardCrateId));
}

void SeasonTournamentRewardEntry::PopulateGacha(const std::string& poolId)
{
    const GachaPool pool(Registry::gacha_manager.Call("dump_pool", poolId).GetJSONNode());
    CurrencyDict lastCurrency;
    Bats bats;
    for (const GachaItem& item : pool.AllItems) {
        if (item.Type == GachaItemType::Bats)
            bats.Set(item.ID, RoundTowardZero<int>(item.Amount));
        else if (item.Type == GachaItemType::Currency)
            lastCurrency = CurrencyDict::Create(item.ID, RoundTowardZero<int64_t>(item.Amount));
    }
    SetCurrency(lastCurrency);
    SetBats(bats);
}

void SeasonTournamentRewardEntry::SetCurrency(const CurrencyDict& currencyReward)
{
    m_rewardCurrency->Owner()->SetActive(!currencyReward.RemoveZeros().empty());
    m_rewardCurrency->SetPrice(currencyReward);
}

void SeasonTournamentRewardEntry::SetBats(const Bats& batRewards)
{
    m_batImage->Owner()->SetActive(!batRewards.empty());
    if (batRewards.empty())
        return;
    const auto [id, count] = BestOf(batRewards);
    m_batImage->SetSpriteName(BatDisplay::VisualOf(id).iconName());
    m_batCountText->SetText(Format(BatDisplay::CountSyntax(count), count));
}

void SeasonTournamentRewardEntry::_OnRewardClicked()
{
    CardPackDetailsPopupScreen::Show(m_rewardId);
}

void SeasonTournamentRoundInfoEntry::SetData(const SeasonTournamentTuning::RoundInfo& round)
{
    SeasonDisplay::ShowRound(round, m_roundTitleText, m_roundBackground);
    m_roundDescText->SetText(Localization::Get(round.DescLoc));
    m_roundFormat = round.RoundType;
}

void SeasonTournamentRoundInfoEntry::OnEnable()
{
    if (m_roundFormat)
        StartRoutine(UpdateTimeRemaining());
}

Routine SeasonTournamentRoundInfoEntry::UpdateTimeRemaining()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const auto running = season.GetActiveRoundType(ServerTime::UtcNow());
    if (*m_roundFormat > running) {
        m_timeContainer->SetActive(true);
        m_roundInfoText->Owner()->SetActive(false);
        co_await Tournaments::CountDown(m_roundTimeLeftText, season.GetStartTimeForRound(*m_roundFormat));
    }
    m_timeContainer->SetActive(false);
    m_roundInfoText->Owner()->SetActive(true);
    m_roundInfoText->SetText(
        Localization::Get(*m_roundFormat < running ? "ROUND_ENDED_TEXT" : "ROUND_IN_PROGRESS_TEXT"));
}

void SeasonTournamentDifficultyWidget::Populate(const std::string& eventKey, const std::string& difficulty,
                                                const Callback<const std::string&>& onSelectCallback)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const auto& visual = SeasonDisplay::VisualOf(eventKey)->GetVisualDifficultyInfo(difficulty);
    m_difficulty = difficulty;
    m_onSelectCallback = onSelectCallback;
    m_difficultyText->SetText(Localization::Get(visual.TitleLoc));
    ShowRequirement(season.GetRequiredTeamLevelForDifficulty(eventKey, difficulty), visual.DifficultyColor);

    const CurrencyDict fee = season.GetTournamentEntryCost(eventKey, difficulty);
    SeasonDisplay::ShowFee(*m_costText, fee, gamestate()->Currency().CanAfford(fee));

    m_firstPlaceRewardPack = season.GetTopPrizeCrate(eventKey, difficulty);
    SetCardPack();
    SetCurrencies();
    SetBats();
}

void SeasonTournamentDifficultyWidget::ShowRequirement(int requiredLevel, Color colorWhenMet)
{
    const bool isMet = gamestate()->Cards().GetTeamLevel() >= requiredLevel;
    for (const Ref<Graphic>& image : m_coloredImages)
        image->SetColor(isMet ? colorWhenMet : m_lockedColor);
    m_selectButton->SetActive(isMet);
    m_lockedInfo->SetActive(!isMet);
    m_requirementText->SetText(Tournaments::RequirementText("BOSS_HUNT_XP_REQUIREMENT_TEXT", requiredLevel));
    m_teamLevelRequirementText->SetText(
        Tournaments::RequirementText("BOSS_HUNT_TEAMLEVEL_REQUIREMENT_TEXT", requiredLevel));
}

void SeasonTournamentDifficultyWidget::SetCardPack()
{
    m_cardPackItem->Owner()->SetActive(false);
    m_cardItem->Owner()->SetActive(false);
    if (m_firstPlaceRewardPack.empty())
        return;

    if (const auto cards = gamestate()->Crates().GetGuaranteedCardsByCardId(m_firstPlaceRewardPack); !cards.empty()) {
        m_cardItem->Owner()->SetActive(true);
        return Tournaments::ShowCard(cards.front().first, m_cardItem, m_cardNameText, m_cardPositionText);
    }
    m_cardPackItem->Owner()->SetActive(true);
    m_cardPackItem->SetData(gamestate(), m_firstPlaceRewardPack);
}

void SeasonTournamentDifficultyWidget::SetCurrencies()
{
    const CurrencyDict prize = CurrencyIn(m_firstPlaceRewardPack);
    const auto show = [&](CurrencyType currency, Ref<SceneObject> item, Ref<Text> text) {
        const int64_t amount = prize.ValueOr(currency, 0);
        item->SetActive(amount > 0);
        text->SetText(StringFormatExtensions::FormatPrice(amount));
    };
    show(CurrencyType::Premium, m_premiumCurrencyItem, m_premiumCurrencyText);
    show(CurrencyType::Regular, m_regularCurrencyItem, m_regularCurrencyText);
}

void SeasonTournamentDifficultyWidget::SetBats()
{
    const Bats bats = BatsIn(m_firstPlaceRewardPack);
    m_batItem->Owner()->SetActive(!bats.empty());
    if (bats.empty())
        return;
    const auto [id, count] = BestOf(bats);
    m_batItem->Setup(id, count, BatDisplay::CountSyntax(count));
}

void SeasonTournamentDifficultyWidget::OnTapCardPack()
{
    CardPackDetailsPopupScreen::Show(m_firstPlaceRewardPack);
}
