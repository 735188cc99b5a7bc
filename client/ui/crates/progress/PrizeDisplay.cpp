/*
 * Shows one prize as a picture with an optional amount. The Setup overloads translate their
 * source, be it a pack item, a login reward or a pending reward, into a reward type, an id and an
 * amount, and end in the first overload. That one hides every picture, writes the amount and
 * switches on the picture for the type. A reward holding several things is reduced to one by a
 * fixed order of preference, while GetMultiplePrizes gives the list to choose from.
 */
#include "client/ui/crates/progress/PrizeDisplay.h"

#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(PrizeDisplay);

using namespace GameServer;

namespace {

using RewardType = PrizeDisplay::RewardType;
using Prize = PrizeDisplay::Prize;

// The order matters twice: CurrencyDisplay uses the position here as an index into its own array,
// and CurrencyPrizes lists prizes in this order, so an earlier currency is preferred when just one
// can be shown. A new currency needs an entry in both arrays at the same position.
constexpr RewardType kCurrencyRewards[] = {RewardType::Regular,     RewardType::Premium,      RewardType::SeasonTicket,
                                           RewardType::Energy,      RewardType::PremiumToken, RewardType::EventToken,
                                           RewardType::GenericToken};

std::vector<Prize> CurrencyPrizes(const CurrencyDict& bag)
{
    std::vector<Prize> prizes;
    for (const RewardType kind : kCurrencyRewards)
        if (const int64_t* amount = bag.Find(EnumName(kind)))
            prizes.push_back({kind, "", static_cast<int>(*amount), true});
    return prizes;
}

// The dictionary must not be empty, as its first entry is read unchecked.
Prize FirstOf(RewardType kind, const vtDictionary<std::string, int>& counts)
{
    return {kind, counts.begin()->first, counts.begin()->second, true};
}

// A crate that promises a certain card is shown as that card.
Prize CratePrize(const std::string& crateKey, const PrizeDisplay::GameState& gamestate)
{
    const auto cards = gamestate->Crates().GetGuaranteedCardsByCardId(crateKey);
    if (cards.empty())
        return {RewardType::CardPack, crateKey};
    // Only the first promised card is shown, and its amount only for more than one copy: three
    // copies show the number, a single copy does not.
    return {RewardType::PlayerCard, cards.front().first, cards.front().second, cards.front().second > 1};
}

void ShowSprite(DynamicImage& picture, const std::string& spriteName)
{
    picture.SetSpriteName(spriteName);
    picture.Owner()->SetActive(true);
}

} // namespace

void PrizeDisplay::MarkFields(Marks<PrizeDisplay>& marks)
{
    // A layout may have either card widget or neither, which is why ShowPlayerCard and
    // HidePictures test them before use.
    marks[&PrizeDisplay::m_playerCard].EmptyByDefault();
    marks[&PrizeDisplay::m_largePlayerCard].EmptyByDefault();
}

bool PrizeDisplay::Setup(RewardType type, const std::string& data, const GameState& gamestate, int amount,
                         bool showRewardAmount, std::string_view rewardFormat)
{
    // Comes first because ShowPicture only turns things on; without it the picture of an earlier
    // prize would stay beside the new one.
    HidePictures();
    m_rewardAmount->SetText(Format(rewardFormat, amount));
    // The widget's own setting can force the amount on, but cannot hide one that the caller asks
    // for.
    ShowAmount(showRewardAmount || m_showAmountAlways);
    return ShowPicture(type, data, gamestate, amount);
}

bool PrizeDisplay::Setup(GachaItemType type, const std::string& item, const GameState& gamestate, int amount,
                         bool showAmount, std::string_view amountFormat)
{
    // Cards and Bats are mapped by hand because their reward types have other names, PlayerCard
    // and Bat. Other kinds are matched by name, as Emote is to Emote.
    std::optional<RewardType> kind = type == GachaItemType::Cards  ? RewardType::PlayerCard
                                     : type == GachaItemType::Bats ? RewardType::Bat
                                                                   : TryParseEnum<RewardType>(EnumName(type));
    // When the kind's name matches no reward type, the item's id is tried, which is how a currency
    // with the id Energy can become RewardType::Energy.
    if (!kind)
        kind = TryParseEnum<RewardType>(item);
    // An unknown currency is an error, while another kind without a match just returns false and
    // leaves the display as it was.
    if (!kind && type == GachaItemType::Currency)
        throw ArgumentError(Format("No prize shows the currency '{0}'.", item));
    return kind && Setup(*kind, item, gamestate, amount, showAmount, amountFormat);
}

void PrizeDisplay::Setup(const Prize& prize, const GameState& gamestate)
{
    Setup(prize.type, prize.id, gamestate, prize.amount, prize.showAmount, "X{0}");
}

void PrizeDisplay::Setup(const LoginRewards& rewards, const GameState& gamestate)
{
    const std::vector<Prize> prizes = GetMultiplePrizes(rewards, gamestate);
    // Throws only if there is no currency either. A bag holding just currencies unknown to this
    // widget gives no prize and leaves the display unchanged.
    if (prizes.empty() && rewards.Currency.empty())
        throw Error("Unhandled or empty reward data in PrizeDisplay!");
    // Boosts stand for a reward only when it has nothing else.
    const auto other = std::ranges::find_if(prizes, [](const Prize& prize) { return prize.type != RewardType::Boost; });
    // The first prize that is not a boost wins, in the order of GetMultiplePrizes. A boost with a
    // crate shows the crate; two boosts and nothing else show the first.
    if (!prizes.empty())
        Setup(other == prizes.end() ? prizes.front() : *other, gamestate);
}

void PrizeDisplay::SetupFromPendingReward(const std::optional<PendingReward>& reward)
{
    if (!reward)
        return;
    // The global function is called with :: because the local variable has the same name.
    const GameState gamestate = ::gamestate();
    // Currency goes before bats, and bats before the crate, so a reward with both coins and a bat
    // is shown as its currency. Each step returns, and a reward that fits none of them throws.
    if (const std::vector<Prize> currencies = CurrencyPrizes(reward->currency); !currencies.empty())
        return Setup(currencies.front(), gamestate);
    if (!reward->currency.empty())
        throw Error("Unhandled display of pending reward currency");
    if (!reward->bats.empty())
        return Setup(FirstOf(RewardType::Bat, reward->bats), gamestate);
    if (reward->crateKey.empty())
        throw Error("Unhandled display of pending reward data");
    Setup(CratePrize(reward->crateKey, gamestate), gamestate);
}

// The order of the blocks is the order of preference for the login reward overload: bats, boosts,
// emotes, portraits, home runs, salary cap, currencies, then the crate. Each dictionary or id list
// adds only its first entry, whereas each known currency in the bag adds a prize of its own.
std::vector<Prize> PrizeDisplay::GetMultiplePrizes(const LoginRewards& rewards, const GameState& gamestate)
{
    std::vector<Prize> prizes;
    for (const auto& [kind, counts] :
         {std::pair(RewardType::Bat, &rewards.BatRewards), {RewardType::Boost, &rewards.Boosts}})
        if (!counts->empty())
            prizes.push_back(FirstOf(kind, *counts));
    for (const auto& [kind, ids] : {std::pair(RewardType::Emote, &rewards.EmoteRewards),
                                    {RewardType::Portrait, &rewards.PortraitRewards},
                                    {RewardType::HomeRun, &rewards.HomeRunRewards}})
        if (!ids->empty())
            prizes.push_back({kind, ids->front()});
    if (rewards.SalaryCapIncrease > 0)
        prizes.push_back({RewardType::SalaryCapIncrease, "", rewards.SalaryCapIncrease});
    std::ranges::copy(CurrencyPrizes(rewards.Currency), std::back_inserter(prizes));
    if (!rewards.CrateKey.empty())
        prizes.push_back(CratePrize(rewards.CrateKey, gamestate));
    return prizes;
}

void PrizeDisplay::ShowAmount(bool show)
{
    m_rewardAmount->Owner()->SetActive(show);
    m_cardAmountPlate->SetActive(show);
}

bool PrizeDisplay::CanClaimPrize(const GameState& gamestate) const
{
    // Reads the state that the last Setup left behind, so call it afterwards. Only a displayed
    // season ticket can be refused; other prizes count as claimable here.
    return !m_seasonTicketDisplay->IsActiveSelf() || gamestate->SeasonPass().CanGrantTickets();
}

void PrizeDisplay::HidePictures()
{
    const Ref<Component> pictures[] = {m_playerCard,  m_largePlayerCard, m_cardPackImage,
                                       m_batIcon,     m_emoteDisplay,    m_portraitDisplay,
                                       m_homeRunIcon, m_ballTrailIcon,   m_boostImage};
    for (const Ref<Component>& picture : pictures)
        if (picture)
            picture->Owner()->SetActive(false);
    for (const Ref<Image>& pip : m_batRarityIcons)
        pip->Owner()->SetActive(false);
    // Goes through the same list as the lookup, so a currency added there is hidden here without
    // further change.
    for (const RewardType currency : kCurrencyRewards)
        CurrencyDisplay(currency)->SetActive(false);
    m_portraitContainer->SetActive(false);
    m_salaryCapIncreaseContainer->SetActive(false);
}

bool PrizeDisplay::ShowPicture(RewardType type, const std::string& id, const GameState& gamestate, int amount)
{
    // A lambda, so that the cosmetics are asked only in the two cases that need a visual key, home
    // runs and ball trails.
    const auto visualKey = [&](CosmeticType kind) { return gamestate->Cosmetics().GetVisualKey(kind, id); };
    switch (type) {
    case RewardType::PlayerCard:
        ShowPlayerCard(id, gamestate);
        return true;
    case RewardType::CardPack:
        ShowCardPack(id);
        return true;
    case RewardType::Bat:
        ShowBat(id, gamestate);
        return true;
    case RewardType::Boost:
        ShowBoost(id);
        return true;
    case RewardType::Emote:
        m_emoteDisplay->Owner()->SetActive(true);
        m_emoteDisplay->Setup(id);
        return true;
    case RewardType::Portrait:
        // The portrait has a container besides its image, and both must be on for it to be seen.
        // HidePictures turns both off.
        ShowSprite(*m_portraitDisplay, Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(id));
        m_portraitContainer->SetActive(true);
        return true;
    case RewardType::HomeRun:
        ShowSprite(
            *m_homeRunIcon,
            Tuning::homeRunEffectTuning()->GetHomeRunEffect(visualKey(CosmeticType::HomeRunCelebrations)).effectIcon);
        return true;
    case RewardType::BallTrail:
        ShowSprite(*m_ballTrailIcon,
                   Tuning::ballTrailEffectTuning()->GetEffect(visualKey(CosmeticType::BallTrails)).effectIcon);
        return true;
    case RewardType::SalaryCapIncrease:
        // The dollar sign is plain text and only {0} is replaced: 500 gives +$500.
        m_salaryCapIncreaseText->SetText(Format("+${0}", amount));
        m_salaryCapIncreaseContainer->SetActive(true);
        return true;
    default:
        // The remaining types are currencies or have no picture; for the latter the lookup gives
        // null and the result is false.
        const Ref<SceneObject> currency = CurrencyDisplay(type);
        if (currency)
            currency->SetActive(true);
        return static_cast<bool>(currency);
    }
}

void PrizeDisplay::ShowPlayerCard(const std::string& cardId, const GameState& gamestate)
{
    // The small card widget takes precedence when a layout has both.
    if (m_playerCard) {
        m_playerCard->Owner()->SetActive(true);
        m_playerCard->SetCardId(gamestate, cardId);
    } else if (m_largePlayerCard) {
        m_largePlayerCard->Owner()->SetActive(true);
        m_largePlayerCard->SetupWidget(cardId);
    }
}

void PrizeDisplay::ShowCardPack(const std::string& crateKey)
{
    const auto* visual = Tuning::crateVisual()->OfCrate(crateKey);
    if (!visual)
        throw LookupError(Format("The crate '{0}' has no picture.", crateKey));
    // The sprite name is itself looked up as a translation, so the picture can differ by language.
    ShowSprite(*m_cardPackImage,
               Translations::Text(m_useHighResolutionCardPack ? visual->spriteAssetLoc : visual->spriteSmallLoc));
}

void PrizeDisplay::ShowBat(const std::string& batId, const GameState& gamestate)
{
    ShowSprite(*m_batIcon, BatDisplay::VisualOf(batId).iconName());
    // With ranks switched off the rank is 0, which leaves all pips hidden. Otherwise the first
    // pips up to the rank light up: rank 3 shows pips 0, 1 and 2. A rank above the number of pips
    // lights them all.
    const int rank = m_showBatRank ? gamestate->Bats().GetBatRank(batId) : 0;
    for (int pip = 0; pip < std::ssize(m_batRarityIcons); ++pip)
        m_batRarityIcons[pip]->Owner()->SetActive(pip < rank);
}

void PrizeDisplay::ShowBoost(const std::string& boostId)
{
    const BoostData* boost = Tuning::boostTuning()->TryGetValue(boostId);
    // An unknown boost is not an error; its image stays hidden, as HidePictures left it.
    if (!boost)
        return;
    m_boostImage->Owner()->SetActive(true);
    if (boost->Ability && boost->Ability->abilityIcon)
        m_boostImage->SetSprite(boost->Ability->abilityIcon);
}

Ref<SceneObject> PrizeDisplay::CurrencyDisplay(RewardType type) const
{
    // In the order of kCurrencyRewards.
    const Ref<SceneObject> displays[] = {m_coinDisplay,        m_gemDisplay,          m_seasonTicketDisplay,
                                         m_energyDisplay,      m_premiumTokenDisplay, m_eventTokenDisplay,
                                         m_genericTokenDisplay};
    const auto index = IndexOf(kCurrencyRewards, type);
    // EventToken has index 5 and so gives m_eventTokenDisplay. A type that is not a currency gives
    // null, which ShowPicture uses to report that it has no picture.
    return index < 0 ? nullptr : displays[index];
}
