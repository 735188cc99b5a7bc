#include "client/ui/hub/HubScreenWidgets.h"

#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/EliminationTournamentTuning.h"
#include "client/ui/modes/GameModeHubButton.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/store/SpecialOfferWidget.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HubScreenWidgets);

using namespace GameServer;

namespace {

constexpr float kEventSeconds = 1;
constexpr float kOfferSeconds = 5;

std::string EliminationIcon(const std::string& eventKey)
{
    const std::string visualKey = gamestate()->EliminationTournament().GetVisualKey(eventKey);
    return Translations::Text(Tuning::eliminationTournament()->GetVisual(visualKey).DisplayData.EventHubButton);
}

std::string BossHuntIcon(const std::string& eventKey)
{
    return Translations::Text(
        Tuning::GetBossHuntVisualTuning(gamestate()->BossHunt().GetVisualKey(eventKey, false))->eventButton);
}

} // namespace

void HubScreenWidgets::OnEnable()
{
    BuildEventWidgets();
    BuildSpecialOfferWidgets();
}

void HubScreenWidgets::BuildEventWidgets()
{
    for (Ref<GameModeHubButton>& tile : m_eventWidgetsList)
        if (!tile)
            tile = Instantiate(m_eventWidget, m_leftWidgetList);
    StartRoutine(Poll(&HubScreenWidgets::RefreshEventContents, kEventSeconds));
}

void HubScreenWidgets::BuildSpecialOfferWidgets()
{
    m_offerRoutine.Stop();
    m_offerRoutine = StartRoutine(Poll(&HubScreenWidgets::RefreshSalesOfferContents, kOfferSeconds));
}

Routine HubScreenWidgets::Poll(void (HubScreenWidgets::*refresh)(), float seconds)
{
    while (true) {
        (this->*refresh)();
        co_await RealSeconds{seconds};
    }
}

void HubScreenWidgets::RefreshEventContents()
{
    static constexpr std::pair<EventMode, bool (HubScreenWidgets::*)(GameModeHubButton&) const> kSlots[] = {
        {EventMode::GameMode, &HubScreenWidgets::ShowGameMode},
        {EventMode::MetaGame1v1, &HubScreenWidgets::ShowMetagame},
        {EventMode::SpecialEvent, &HubScreenWidgets::ShowSpecialEvent},
    };
    const size_t shownBefore = std::exchange(m_activeWidgets, {}).size();
    for (const auto& [slot, show] : kSlots) {
        // Hiding one that stays would cancel a press on it.
        const Ref<GameModeHubButton> tile = m_eventWidgetsList[static_cast<size_t>(slot)];
        if ((this->*show)(*tile))
            OrderEventWidgets(tile);
        else
            tile->Owner()->SetActive(false);
    }
    if (m_activeWidgets.size() != shownBefore)
        RefreshSalesOfferContents();
}

bool HubScreenWidgets::ShowGameMode(GameModeHubButton& tile) const
{
    const GameModeFunctions modes = gamestate()->GameModes();
    if (!modes.IsModeUnlocked())
        return false;
    const auto [key, timeLeft] = modes.GetCurrentGameModeTimeLeft();
    const std::string icon = key.empty() ? "" : Tuning::gameModes()->GetGameModeHubIconName(key);
    if (icon.empty())
        return false;
    tile.Setup(icon, timeLeft, modes.GetCurrentGameModeStartTime(), {}, {}, OpsTuningType::Count);
    return true;
}

bool HubScreenWidgets::ShowMetagame(GameModeHubButton& tile) const
{
    const MetagameFunctions race = gamestate()->Metagame();
    const TimeSpan timeLeft = race.GetActiveEndTime() - ServerTime::UtcNow();
    if (timeLeft <= TimeSpan() || Tutorial::IsActive())
        return false;
    tile.Setup(Translations::Text("Art/EVENT_BANNER_PIGGY_RACE"), timeLeft, race.GetActiveStartTime(), {}, {},
               OpsTuningType::Invalid);
    return true;
}

bool HubScreenWidgets::ShowSpecialEvent(GameModeHubButton& tile) const
{
    const OpEventInfo event = ActiveEvent::Unlocked();
    if (!EventEntry::IsPlayable(event))
        return false;
    const auto show = [&](const std::string& icon) {
        tile.Setup(icon, OpScheduler::GetEventTimeLeft(event), event.startTime, event.modeId, event.modeKey,
                   event.modeType);
        return true;
    };
    switch (event.modeType) {
    case OpsTuningType::EliminationTournament:
        return show(EliminationIcon(event.modeKey));
    case OpsTuningType::BossHunt:
        return show(BossHuntIcon(event.modeKey));
    case OpsTuningType::ClanBossHunt:
        return show(m_clubEventSpriteName);
    case OpsTuningType::SeasonTournament:
        return show(m_seriesSpriteName);
    default:
        return false;
    }
}

void HubScreenWidgets::OrderEventWidgets(Ref<GameModeHubButton> tile)
{
    const bool goesFirst =
        m_activeWidgets.empty() || m_activeWidgets.front()->EventStartTime() > tile->EventStartTime();
    tile->Owner()->SetSiblingIndex(goesFirst ? 0 : static_cast<int>(m_activeWidgets.size()));
    m_activeWidgets.insert(goesFirst ? m_activeWidgets.end() : m_activeWidgets.begin(), tile);
}

void HubScreenWidgets::RefreshSalesOfferContents()
{
    const std::vector<std::string> offers = ChooseOffers();
    for (size_t index = 0; index < m_specialOfferPool.size(); ++index) {
        m_specialOfferPool[index]->Owner()->SetActive(index < offers.size());
        if (index < offers.size())
            m_specialOfferPool[index]->Setup(gamestate(), offers[index], 0);
    }
}

std::vector<std::string> HubScreenWidgets::ChooseOffers() const
{
    const StoreFunctions store = gamestate()->Store();
    const std::vector<std::string> bank = Registry::bank_manager.Call("get_active").GetTexts();
    std::vector<std::string> offers = store.GetActiveIAPSalesOffers(ServerTime::UtcNow());
    std::erase_if(offers, [&](const std::string& id) {
        return store.IsOfferHidden(id) || store.GetSalesOfferType(id) == "SeasonPass" ||
               (!bank.empty() && id == bank.front());
    });
    const auto room = std::max<ptrdiff_t>(m_maxWidgets - std::ssize(m_activeWidgets), 1);
    offers.resize(std::min(std::ssize(offers), room));
    return offers;
}
