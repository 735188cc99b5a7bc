// The reveal of cards and equipment, and of what their surplus copies are turned into.

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/crates/reveal/CardExchangeProgressWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/reveal/RewardItemWidget.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

namespace {

using Sounds = MenuAudioEvents::OpenCrateScreen;
using Rarity = UIVisualTuning::RarityVisualTuning::Rarity;

constexpr float kFlySeconds = 0.2f;
constexpr float kExchangeBarRise = 250;

// Beginners have no sound.
void PlayFor(Rarity rarity, Sounds::CardReward& sounds)
{
    FMODEventWrapper* const byRarity[] = {nullptr, &sounds.Rookie, &sounds.Pro, &sounds.AllStar, &sounds.Legendary};
    if (FMODEventWrapper* sound = byRarity[rarity.number])
        sound->Play();
}

// To the origin of its parent, growing from nothing.
Tween FlyIn(Ref<RectTransform> item, Vector3 from)
{
    item->Owner()->SetActive(true);
    item->SetPosition(from);
    item->SetLocalScale({});
    Tuning::menuAudio()->openCrateScreen.rewardFlyUp.Play();
    Tweens::Scale(item, 1, kFlySeconds);
    return Tweens::MoveAnchored(item, {0.f, 0.f}, kFlySeconds);
}

// As it was before the last `gained` duplicates came.
template<class Kind, class Widget>
void Fill(Widget& widget, const GrantedRewards::ICard& item, int gained)
{
    widget.Owner()->SetActive(true);
    Kind::Setup(widget, item.id);
    widget.SetCardCount(item.count);
    widget.SetUpgradeIconAndMessage(false);
    widget.DecrementCardLevelProgress(gained);
}

template<class Kind>
std::string ExchangeCurrency(int rarity)
{
    return std::string(EnumName(Kind::kCurrencyFor(static_cast<typename Kind::Rarities>(rarity))));
}

} // namespace

struct OpenCrateScreen::Cards {
    using Rarities = CardRarities;
    static constexpr bool kIsEquipment = false;
    static constexpr auto kRookieType = CardRewardType::Rookie;
    static constexpr auto kWidget = &OpenCrateScreen::m_cardTemplate;
    static constexpr auto kExchangedWidget = &OpenCrateScreen::m_exchangedCardTemplate;
    static constexpr auto kConversions = &GrantedRewards::duplicateCardConversionReward;
    static constexpr auto kExchanges = &GrantedRewards::cardExchangeReward;
    static constexpr auto kSounds = &Sounds::cardReward;
    static constexpr auto kSoundsOfNew = &Sounds::newCardReward;
    static constexpr auto kCurrencyFor = &CurrencyFunctions::GetCurrencyForCardRarity;

    static CardFunctions Rules() { return gamestate()->Cards(); }
    static void Setup(CardDetailsWidget& widget, const std::string& id) { widget.SetupWidget(id); }
};

struct OpenCrateScreen::Gear {
    using Rarities = EquipmentRarities;
    static constexpr bool kIsEquipment = true;
    static constexpr auto kRookieType = CardRewardType::EquipmentRookie;
    static constexpr auto kWidget = &OpenCrateScreen::m_equipmentTemplate;
    static constexpr auto kExchangedWidget = &OpenCrateScreen::m_exchangedEquipmentTemplate;
    static constexpr auto kConversions = &GrantedRewards::duplicateEquipmentConversionReward;
    static constexpr auto kExchanges = &GrantedRewards::equipmentExchangeReward;
    static constexpr auto kSounds = &Sounds::gearReward;
    static constexpr auto kSoundsOfNew = &Sounds::newGearReward;
    static constexpr auto kCurrencyFor = &CurrencyFunctions::GetCurrencyForEquipmentRarity;

    static EquipmentFunctions Rules() { return gamestate()->Equipment(); }
    static void Setup(EquipmentWidget& widget, const std::string& id) { widget.Setup(gamestate(), id); }
};

template<class Kind>
OpenCrateScreen::CardRewardType OpenCrateScreen::TypeOf(typename Kind::Rarities rarity)
{
    const int stepsAboveRookie = std::max(Rarity(rarity).number - 1, 0);
    return static_cast<CardRewardType>(static_cast<int>(Kind::kRookieType) + stepsAboveRookie);
}

Routine OpenCrateScreen::PresentCard(GrantedRewards::ICard card, const Surplus* surplus)
{
    return PresentCopies<Cards>(std::move(card), surplus);
}

Routine OpenCrateScreen::PresentEquipmentCard(GrantedRewards::ICard item, const Surplus* surplus)
{
    return PresentCopies<Gear>(std::move(item), surplus);
}

Routine OpenCrateScreen::PresentCardExchange(std::string itemId, int rarity)
{
    return PresentExchange<Cards>(std::move(itemId), rarity);
}

Routine OpenCrateScreen::PresentEquipmentExchange(std::string itemId, int rarity)
{
    return PresentExchange<Gear>(std::move(itemId), rarity);
}

template<class Kind>
Routine OpenCrateScreen::PresentCopies(GrantedRewards::ICard item, const Surplus* surplus)
{
    const auto widget = this->*Kind::kWidget;
    const int kept = item.count;
    item.count += surplus ? surplus->count : 0;
    if (!TryFill(item.count, [&] { Fill<Kind>(*widget, item, kept); }))
        co_return;
    LowerCounter(item.count);
    ShowBanner<Kind>(item.id);
    widget->ShowProgressBar(false);

    const auto rarity = Kind::Rules().GetCardRarity(item.id);
    co_await BringIn(TypeOf<Kind>(rarity));
    PlayFor(rarity, audioEvents()->openCrateScreen.*(item.isNew ? Kind::kSoundsOfNew : Kind::kSounds));
    widget->ShowProgressBar(true);
    co_await Seconds{0.33f};
    if (item.isNew) {
        co_await CelebrateNew<Kind>();
        if constexpr (!Kind::kIsEquipment) {
            const Seconds ability{widget->AnimateAbility()};
            co_await ability;
        }
    }
    FillDuplicatesBar<Kind>(item.id);

    if (!surplus) {
        co_await TapAndStep();
        co_return;
    }
    co_await Seconds{0.2f};
    if (const int64_t coins = surplus->GetRegularCurrencyAmount(); coins != 0)
        co_await PresentDuplicateRewardCurrency(coins);
    else
        co_await PresentExchange<Kind>(item.id, static_cast<int>(rarity));
}

template<class Kind>
void OpenCrateScreen::ShowBanner(const std::string& id)
{
    const Rarity rarity = Kind::Rules().GetCardRarity(id);
    m_cardBannerBackground->Owner()->SetActive(true);
    m_cardBannerBackground->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(rarity));
    m_cardRarityText->SetText(Tuning::uiVisual()->rarity.GetRarityTitle(rarity));
    m_upgradeReadyText->SetActive(false);
}

template<class Kind>
Routine OpenCrateScreen::CelebrateNew()
{
    RosterScreen::HasNewCardsFlag = true;
    const Seconds badge{(this->*Kind::kWidget)->AnimateNewBadge()};
    co_await badge;
    m_confetti->Play();
    co_await Seconds{0.5f};
}

template<class Kind>
void OpenCrateScreen::FillDuplicatesBar(const std::string& id)
{
    const auto widget = this->*Kind::kWidget;
    const auto progress = Kind::Rules().GetCardLevelProgress(id);
    const bool hasAllItCanUse = Kind::Rules().GetCardMaxDuplicatesAvailable(id, false) <= progress.duplicates;
    const auto onFull = [=, this] {
        if (hasAllItCanUse)
            widget->SetCardLevelProgress(progress.duplicates, progress.required);
        widget->SetUpgradeIconAndMessage(true);
        m_upgradeReadyText->SetActive(widget->Owner()->IsActiveSelf());
    };
    const auto onStep = [](ProgressSlider&) { audioEvents()->openCrateScreen.cardcountPip.Play(); };
    widget->AnimateCardLevelProgress(progress.duplicates, progress.required, 0.6f, {this, onFull}, onStep);
}

Routine OpenCrateScreen::PresentDuplicateRewardCurrency(int64_t amount)
{
    if (amount < 1)
        co_return;
    m_cardTemplate->Owner()->SetActive(false);
    m_equipmentTemplate->Owner()->SetActive(false);
    m_cardBannerBackground->Owner()->SetActive(false);
    m_upgradeReadyText->SetActive(false);
    m_duplicateCurrencyDupesText->SetText(Format("+{0}", amount));
    FlyIn(m_duplicateRewardItem, m_upgradeReadyText->GetTransform()->Position()).OnComplete([] {
        audioEvents()->openCrateScreen.rewardCurrency.Play();
    });
    co_await Seconds{0.3f};
    co_await TapAndStep();
}

// Each full bar of exchange currency has bought an item of the next rarity, whose own surplus may fill the next bar.
template<class Kind>
Routine OpenCrateScreen::PresentExchange(std::string chainKey, int rarity)
{
    const auto& conversions = m_rewards.*Kind::kConversions;
    CurrencyDict bag = conversions.ValueOr(chainKey, {}).rewardAmount;
    const auto amountInBag = [&] { return bag.ValueOr(ExchangeCurrency<Kind>(rarity), 0); };
    if (amountInBag() == 0)
        co_return;

    const Ref<RectTransform> bar = m_cardExchangeProgress->GetRectTransform();
    bar->Owner()->SetActive(true);
    bar->SetAnchoredPosition({0, kExchangeBarRise});
    Tweens::MoveAnchored(bar, Axes::Y(0), kFlySeconds);
    for (float pause = kFlySeconds; amountInBag() != 0; pause = 0.5f) {
        co_await CountExchangeUp<Kind>(rarity, amountInBag(), pause);
        ++rarity;
        if (const GrantedRewards::ICard* bought = (m_rewards.*Kind::kExchanges).Find(chainKey)) {
            chainKey = bought->id;
            co_await PresentExchanged<Kind>(*bought);
            if (const Surplus* surplus = conversions.Find(chainKey)) {
                bag = surplus->rewardAmount;
                LowerCounter(bought->count);
            }
        }
    }

    co_await Seconds{0.3f};
    co_await TapAndStep();
    Tweens::MoveAnchored(bar, Axes::Y(kExchangeBarRise), kFlySeconds).OnComplete([bar] {
        bar->Owner()->SetActive(false);
    });
}

template<class Kind>
Routine OpenCrateScreen::CountExchangeUp(int rarity, int64_t amount, float afterSeconds)
{
    const std::string currency = ExchangeCurrency<Kind>(rarity);
    int64_t& notPresented = m_rewards.totalExchangeRewards.FindOrAdd(currency);
    int64_t start = gamestate()->Currency().GetBalance(currency) - notPresented;
    notPresented -= amount;
    // The balance has already paid for what each full bar buys.
    const int64_t cost = Kind::Rules().GetRequiredCardExchangeCost(static_cast<typename Kind::Rarities>(rarity));
    while (start < 0 && cost > 0)
        start += cost;

    const auto show = [&](int64_t value) {
        m_cardExchangeProgress->SetCurrentValues(value, rarity, rarity + 1, Kind::kIsEquipment);
    };
    show(start);
    co_await Seconds{afterSeconds};
    const int64_t end = start + amount;
    const Sequence countUp = m_cardExchangeProgress->StartPresentCurrencyChange(
        start, end, rarity, rarity + 1, m_cardTemplate->GetTransform()->Position(), Kind::kIsEquipment);
    co_await countUp;

    if (cost < 1 || end < cost)
        co_return;
    // A full bar is seen full before it pays, and keeps the rest.
    show(cost);
    co_await Seconds{0.3f};
    show(end % cost);
}

template<class Kind>
Routine OpenCrateScreen::PresentExchanged(GrantedRewards::ICard item)
{
    const auto flying = this->*Kind::kExchangedWidget;
    const auto rarity = Kind::Rules().GetCardRarity(item.id);
    EnableEffects(TypeOf<Kind>(rarity));
    Fill<Kind>(*flying, item, 1);
    ShowBanner<Kind>(item.id);
    const Tween flight =
        FlyIn(flying->GetRectTransform(), m_cardExchangeProgress->GetTargetRarityImageLocation()->Position());
    co_await flight;

    PlayFor(rarity, audioEvents()->openCrateScreen.cardExchange);
    flying->Owner()->SetActive(false);
    m_rewardItem->ResetDisplay();
    Fill<Kind>(*(this->*Kind::kWidget), item, 1);
    if (item.isNew)
        co_await CelebrateNew<Kind>();
    FillDuplicatesBar<Kind>(item.id);
}
