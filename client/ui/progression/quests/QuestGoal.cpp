#include "client/ui/progression/quests/QuestGoal.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <limits>

REGISTER_CLASS(QuestGoal);

using namespace GameServer;

namespace {

// Then the points take only a corner.
constexpr float kScaleBesidePrize = 0.7f;
constexpr std::string_view kPointCurrencies[] = {"DailyQuestPoint", "WeeklyQuestPoint", "SeasonTicket",
                                                 "PremiumToken",    "EventToken",       "GenericToken"};

// Never not-a-number, which no sort can order.
float Nearness(const QuestData& quest)
{
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    if (quest.TargetCount == 0)
        return quest.Count > 0 ? kInfinity : -kInfinity;
    return static_cast<float>(quest.Count) / static_cast<float>(quest.TargetCount);
}

int64_t PointValue(const CurrencyDict& rewards)
{
    for (const std::string_view currency : kPointCurrencies)
        if (const int64_t* amount = rewards.Find(currency))
            return *amount;
    return 0;
}

} // namespace

std::vector<QuestData> QuestGoal::SortQuests(std::vector<Quest> quests)
{
    std::ranges::stable_sort(quests, {}, [](const Quest& quest) { return std::pair(quest.Claimed, -Nearness(quest)); });
    return quests;
}

void QuestGoal::Fill(ItemPanel& panel, const std::vector<Quest>& quests, const ClaimCallback& onClaim)
{
    panel.Populate(quests, [&](const Quest& quest, Ref<SceneObject> item) {
        const Ref<QuestGoal> row = item->GetComponent<QuestGoal>();
        row->Setup(quest, gamestate());
        row->m_onClaim = onClaim;
    });
}

std::string QuestGoal::Describe(const Quest& quest)
{
    if (quest.Description.empty())
        return {};
    const std::string text = Format(Localization::TryGet(quest.Description).value_or(""), quest.TargetCount,
                                    quest.TargetCount < 2 ? "" : "s");
    const std::vector<std::string> key = Split(quest.Key, "_");
    if (key.size() < 2 || text.find("[name]") == std::string::npos || !gamestate()->Cards().IsCardFound(key[1]))
        return text;
    return Replace(text, "[name]", Localization::Get("PLAYER_NAME_" + ToUpper(key[1])));
}

void QuestGoal::Setup(const Quest& quest, const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    m_quest = quest;
    m_claimEffect->Owner()->SetActive(false);
    m_questName->SetText(Localization::Get(quest.Name));
    m_questDescription->SetText(Describe(quest));
    m_progressSlider->SetRange(static_cast<float>(quest.StartValue.value_or(0)), static_cast<float>(quest.TargetCount));
    m_progressSlider->SetValue(static_cast<float>(quest.Count));
    m_sliderText->SetText(Format("{0}/{1}", quest.Count, quest.TargetCount));
    ShowRewards(gamestate);

    m_claimedUI->SetActive(quest.Claimed);
    m_claimUI->SetActive(quest.IsReady());
    m_button->Owner()->SetActive(quest.IsReady());
    m_goButton->Owner()->SetActive(!quest.IsReady() && !quest.Claimed);
}

void QuestGoal::ShowRewards(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    const CurrencyDict& currency = m_quest.Rewards.Currency;
    const bool hasPrize = !PrizeDisplay::GetMultiplePrizes(m_quest.Rewards, gamestate).empty();
    m_prizeDisplay->Owner()->SetActive(hasPrize);
    if (hasPrize)
        m_prizeDisplay->Setup(m_quest.Rewards, gamestate);
    const Ref<SceneObject> points = m_pointValueText->Owner()->Parent();
    const bool hasQuestPoints = currency.Find("DailyQuestPoint") || currency.Find("WeeklyQuestPoint");
    points->SetActive(hasQuestPoints || !hasPrize);
    points->GetTransform()->SetLocalScale(Vector3{1, 1, 1} * (hasPrize ? kScaleBesidePrize : 1));
    m_pointValueText->SetText(std::to_string(PointValue(currency)));

    const int64_t* xp = currency.Find("XP");
    m_xpImage->SetActive(xp != nullptr);
    m_xpCount->SetText(xp ? std::to_string(*xp) : "");
}

void QuestGoal::PlayClaimedEffect()
{
    m_claimEffect->Owner()->SetActive(true);
    m_claimEffect->Play();
}

Vector3 QuestGoal::ButtonPosition() const
{
    return m_button->GetTransform()->Position();
}

Ref<Transform> QuestGoal::GetCalloutLocation() const
{
    return GetComponent<CalloutLocation>()->GetLocation();
}

void QuestGoal::OnClaimPressed()
{
    m_claimTime = Clock::RealTime();
    // Copies, since the claim may fill this row again.
    const ClaimCallback onClaim = m_onClaim;
    const Quest quest = m_quest;
    m_quest.Claimed = true;
    Setup(m_quest, gamestate());
    onClaim(quest, *this);
}

void QuestGoal::OnGoPressed()
{
    // The list is sorted anew at each claim, so a slow double tap on "Claim" would end here.
    if (Clock::RealTime() - m_claimTime >= SeenFirst::kSeconds)
        GoTo(m_quest.ScreenEvent);
}
