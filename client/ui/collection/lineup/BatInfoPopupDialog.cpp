#include "client/ui/collection/lineup/BatInfoPopupDialog.h"

#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/modes/BatTournamentTuning.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

#include <variant>

REGISTER_CLASS(BatStatWidget);
REGISTER_CLASS(BatBonusItemWidget);
REGISTER_CLASS(BatBonusDisplayWidget);
REGISTER_CLASS(BatInfoWidget);
REGISTER_CLASS(BatInfoPopupDialog);
REGISTER_CLASS(BatInfoPopupScreen);

using namespace GameServer;

namespace {

// An event, or the key of a game mode.
using BatBonusItemWrapper = std::variant<OpEventInfo, std::string>;

std::vector<std::string> ParticipatingBats(const OpEventInfo& event)
{
    if (event.modeType == OpsTuningType::BossHunt)
        return gamestate()->BossHunt().GetParticipatingBats(event.modeKey);
    if (event.modeType == OpsTuningType::BatTournament)
        return gamestate()->BatTournament().GetParticipatingBats(event.modeKey).value_or(std::vector<std::string>());
    return {};
}

std::vector<BatBonusItemWrapper> FindBonuses(DateTime eventTime, const std::string& batId, const std::string& eventKey)
{
    std::vector<BatBonusItemWrapper> bonuses;
    if (!gamestate()->Bats().CanEquipSpecialBats())
        return bonuses;

    const OpScheduleFunctions schedule = gamestate()->OpSchedule();
    const OpsTuningType filter = eventKey.empty() ? OpsTuningType::Invalid : schedule.GetTuningType(eventKey);
    const OpEventInfo event = OpScheduler::Update(eventTime, schedule.GetSchedule()).GetActiveEventMode(filter);
    if (event.IsValid() && schedule.IsUnlocked(event.modeType).unlocked &&
        IndexOf(ParticipatingBats(event), batId) >= 0)
        bonuses.emplace_back(event);

    const std::string mode = gamestate()->GameModes().GetActiveGameMode().Key;
    if (!mode.empty() && gamestate()->GameModes().IsModeUnlocked() && gamestate()->GameModes().GetBatBonus(mode, batId))
        bonuses.emplace_back(mode);
    return bonuses;
}

} // namespace

void BatStatWidget::Populate(Ref<ItemPanel> list, const std::string& batId, Ref<SceneObject> noBonuses)
{
    bool hasActiveStats = false;
    list->Populate(gamestate()->Bats().GetAllStats(), [&](const std::string& statId, Ref<SceneObject> row) {
        row->GetComponent<BatStatWidget>()->SetData(batId, statId);
        hasActiveStats |= row->IsActiveSelf();
    });
    noBonuses->SetActive(!hasActiveStats);
}

void BatStatWidget::SetData(const std::string& batId, const std::string& statId)
{
    const BatFunctions bats = gamestate()->Bats();
    const int level = bats.GetBatStatLevel(batId, statId);
    const auto& visual = Tuning::batVisual()->GetStatVisual(bats.GetStatVisualKey(statId));
    const int percent = RoundHalfUp(bats.GetBatStatValue(batId, statId) * 100);
    statTitle->SetText(Format(Localization::Get(visual.titleLoc), level));
    statDescription->SetText(Format(Localization::Get(visual.descriptionLoc), percent));
    statImage->SetSprite(visual.icon);
    Owner()->SetActive(level > 0);
}

void BatBonusItemWidget::Setup(const OpEventInfo& event, const std::string& batId)
{
    bonusText->SetText("");
    if (!gamestate()->OpSchedule().IsUnlocked(event.modeType).unlocked)
        return;
    if (event.modeType == OpsTuningType::BossHunt) {
        bonusText->SetText(Format(Localization::Get("BOSS_HUNT_BONUS_BAT_DAMAGE_TEXT"),
                                  gamestate()->BossHunt().GetBatBonusDamage(event.modeKey, batId)));
        const auto visual = Tuning::GetBossHuntVisualTuning(gamestate()->BossHunt().GetVisualKey(event.modeKey, false));
        eventIcon->SetSpriteName(Localization::Get(visual->eventIcon_Mini));
    } else if (event.modeType == OpsTuningType::BatTournament) {
        const BatTournamentFunctions tournament = gamestate()->BatTournament();
        bonusText->SetText(Format(Localization::Get("BAT_BONUS_RANGE_TEXT"),
                                  RoundHalfToEven(tournament.GetBatBonusCoinsMin(event.modeKey, batId) * 100),
                                  RoundHalfToEven(tournament.GetBatBonusCoinsMax(event.modeKey, batId) * 100)));
        const auto& visual = Tuning::batTournament()->GetVisual(tournament.GetVisualKey(event.modeKey));
        eventIcon->SetSpriteName(Localization::Get(visual.eventIcon_Mini));
    }
}

void BatBonusItemWidget::Setup(const std::string& gameModeKey, const std::string& batId)
{
    bonusText->SetText("");
    const Ref<GameModeTuning> modes = Tuning::gameModes();
    eventIcon->SetSpriteName(modes->GetGameModeIconName(gameModeKey));
    const std::optional<BatBonus> bonus = gamestate()->GameModes().GetBatBonus(gameModeKey, batId);
    if (!bonus)
        return;
    const auto [p, q] = *bonus;
    if (modes->GetGameVariation(gameModeKey) == GameModeVariation::HOMERUN_DERBY)
        bonusText->SetText(
            Format(Localization::Get("HOMERUN_DERBY_BONUS_BAT_TEXT"), RoundTowardZero(p * 100), RoundTowardZero(q)));
    else
        bonusText->SetText(Format(Localization::Get("PENNANT_RACE_BONUS_BAT_TEXT"), RoundTowardZero(q * 100)));
}

void BatBonusDisplayWidget::Setup(DateTime eventTime, const std::string& batId, const std::string& eventKey)
{
    const std::vector<BatBonusItemWrapper> bonuses = FindBonuses(eventTime, batId, eventKey);
    Owner()->SetActive(!bonuses.empty());
    bonusItemsList->Populate(bonuses, [&](const BatBonusItemWrapper& bonus, Ref<SceneObject> item) {
        std::visit([&](const auto& source) { item->GetComponent<BatBonusItemWidget>()->Setup(source, batId); }, bonus);
    });
}

void BatInfoWidget::MarkFields(Marks<BatInfoWidget>& marks)
{
    marks[&BatInfoWidget::m_batActiveObject].EmptyByDefault();
}

void BatInfoWidget::Setup(const std::string& batId)
{
    m_batId = BatDisplay::Resolve(batId);
    BatStatWidget::Populate(statInfoList, m_batId, noBonusesDisplayContainer);
    eventBonusBadge->SetActive(gamestate()->Bats().GetBatGivesEventBonus(m_batId));
    batBonusDisplay->Setup(ServerTime::UtcNow(), m_batId, "");
    batCardWidget->Setup(m_batId);
    UpdateButtonDisplay();
}

void BatInfoWidget::UpdateButtonDisplay()
{
    const BatFunctions bats = gamestate()->Bats();
    const bool isActive = m_batId == bats.GetActiveBat();
    const bool isMissing = !bats.IsDefaultBat(m_batId) && bats.GetBatCount(m_batId) == 0;
    swapButton->SetActive(!isActive && !isMissing);
    storeButton->SetActive(!isActive && isMissing);
    if (m_batActiveObject)
        m_batActiveObject->SetActive(isActive);
}

void BatInfoPopupDialog::Show(const std::string& batId, DateTime eventTime, const std::string& eventKey)
{
    Owner()->SetActive(true);
    const std::string bat = BatDisplay::Resolve(batId);
    BatStatWidget::Populate(statInfoList, bat, noBonusesDisplayContainer);
    BatDisplay::Show(bat, titleText, batImage);
    PanelMotion::PopIn(dialogPanel);
    batBonusDisplay->Setup(eventTime, bat, eventKey);
}

void BatInfoPopupScreen::Show(const std::string& key)
{
    Open()->batInfoPopup->Show(key, ServerTime::UtcNow(), "");
}
