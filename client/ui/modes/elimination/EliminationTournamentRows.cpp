#include "client/ui/modes/elimination/EliminationTournamentRows.h"

#include "client/common/Localization.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/elimination/EliminationTournament.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(EliminationTournamentRewardContainer);
REGISTER_CLASS(EliminationTournamentRosterCard);
REGISTER_CLASS(EliminationTournamentEntryContainer);

using namespace GameServer;

namespace {

constexpr std::string_view kCratesOfSchemes[] = {"event_coins", "event_gray", "event_red", "event_blue"};

void ShowCrate(Ref<Image> image, const std::string& crateId)
{
    image->Owner()->SetActive(!crateId.empty());
    Tournaments::ShowSmallCrate(image, Tournaments::VisualOfCrate(crateId));
}

} // namespace

void EliminationTournamentRewardContainer::Init(const std::string& crateId, int wins, const std::string& opponentName)
{
    m_crateId = crateId;
    ShowCrate(m_rewardImage, crateId);
    m_winsText->SetText(ToText(wins));
    m_opponentNameText->SetText(opponentName);
}

void EliminationTournamentRewardContainer::_OnClick()
{
    if (!m_crateId.empty())
        CardPackDetailsPopupScreen::Show(m_crateId);
}

void EliminationTournamentRosterCard::Present(const std::string& cardId, int level, float delay)
{
    Tournaments::ShowCard(cardId, m_portrait, m_nameText, m_positionText);
    m_levelText->SetText(Format(Localization::Get("CARD_LEVEL_TEXT_FORMAT"), level));
    Tweens::KillAll(GetTransform());
    GetTransform()->SetLocalScale({});
    Tweens::Scale(GetTransform(), 1, 0.2f).Delay(delay);
}

void EliminationTournamentEntryContainer::Init(const std::string& eventKey, const std::string& difficulty,
                                               int entryIndex)
{
    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    const int wins = run.GetWins();
    m_botVisual = At(EliminationTournament::LadderOf(eventKey, difficulty).Matches, entryIndex).botInfo;
    m_rewardId = entryIndex < wins ? "" : run.GetMatchRewardCrate(eventKey, difficulty, entryIndex);

    m_roundText->SetText(ToText(entryIndex + 1));
    m_botNameText->SetText(m_botVisual.GetName());
    m_topArrow->SetActive(entryIndex + 1 < run.GetTotalMatchesCount(eventKey, difficulty));
    m_bottomLine->SetActive(entryIndex != 0);
    ShowCrate(m_rewardImage, m_rewardId);
    ShowState(entryIndex, wins);
    Paint();
}

void EliminationTournamentEntryContainer::ShowState(int entryIndex, int wins)
{
    m_eliminatedContainer->SetActive(entryIndex < wins);
    m_playButton->SetActive(entryIndex == wins);
    m_selectedRim->SetActive(entryIndex == wins);
    m_lockedContainer->SetActive(entryIndex > wins);
    m_unlockText->SetText(Format(Localization::Get("EVENT_BEAT_PREVIOUS_ROUND_NUMBER"), entryIndex));
}

void EliminationTournamentEntryContainer::Paint()
{
    const std::string icon = gamestate()->Crates().GetCrateIconAssetId(m_rewardId);
    const int index = std::max(0, IndexOf(kCratesOfSchemes, icon));
    const ColorScheme& scheme = At(m_colorSchemes, index);
    m_mainBackground->SetColor(scheme.Background);
    m_headerBackground->SetColor(scheme.HeaderBg);
    m_headerOutline->SetColor(scheme.HeaderOutline);
    m_fade->SetActive(index != 0);
}

void EliminationTournamentEntryContainer::ShowRoster()
{
    constexpr float kSecondsApart = 0.05f;
    m_rosterContainer->SetActive(true);
    const auto& bot = m_botVisual;
    m_rosterCards->PopulateCount(1 + static_cast<int>(bot.battingCards.size()), [&](int slot, Ref<SceneObject> card) {
        card->GetComponent<EliminationTournamentRosterCard>()->Present(
            slot == 0 ? bot.pitcherCard : bot.battingCards[slot - 1],
            slot == 0 ? bot.pitcherLevel : At(bot.battingCardLevels, slot - 1), slot * kSecondsApart);
    });
}

void EliminationTournamentEntryContainer::_OnPlayClick()
{
    EliminationTournament::PlayNextMatch();
}

void EliminationTournamentEntryContainer::_OnInfoClick()
{
    CardPackDetailsPopupScreen::Show(m_rewardId);
}

void EliminationTournamentEntryContainer::_OnRosterClicked()
{
    if (m_rosterContainer->IsActiveSelf())
        HideRoster();
    else
        ShowRoster();
}
