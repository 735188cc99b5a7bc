#include "client/ui/store/page/StoreCurrencyPanel.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/CommonUtils.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/StorePurchaseItemButton.h"
#include "client/ui/store/offers/FirstTimePurchaseBonusDisplayWidget.h"
#include "engine/base/Rounding.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(StoreTileShape);
REGISTER_CLASS(StoreCurrencyPanel);

using namespace GameServer;
using Background = StorePurchaseItemButton::BackgroundType;

namespace {

constexpr auto kAmountFormat = "#,##";

// The parts are fractions of the tile's window.
struct Shape {
    Vector2 size;
    Rect picture;
    Rect amounts;
};

const Shape kUpright{{328, 400}, Rect::FromMinMax({0, 0}, {1, 0.76f}), Rect::FromMinMax({0, 0.66f}, {1, 0.97f})};
const Shape kWide{{504, 340}, Rect::FromMinMax({0.02f, 0}, {0.5f, 1}), Rect::FromMinMax({0.48f, 0.3f}, {1, 0.7f})};

void Anchor(RectTransform& part, const Rect& area)
{
    part.SetAnchorMin(area.min);
    part.SetAnchorMax(area.Max());
}

template<class AddEntry>
void FillList(Ref<ItemPanel> list, const std::vector<std::string>& keys, const AddEntry& addEntry)
{
    list->Owner()->Parent()->SetActive(!keys.empty());
    list->PopulateCount(std::ssize(keys), [&](int index, Ref<SceneObject> entry) {
        entry->GetComponent<StoreTileShape>()->TakePlace(index, std::ssize(keys));
        addEntry(keys[index], *entry->GetComponent<StorePurchaseItemButton>());
    });
}

} // namespace

void StoreTileShape::TakePlace(int index, int count)
{
    constexpr int kWideByRemainder[] = {0, 4, 2};
    const Shape& shape = index < count - kWideByRemainder[count % 3] ? kUpright : kWide;
    GetRectTransform()->SetSizeDelta(shape.size);
    Anchor(*m_picture, shape.picture);
    Anchor(*m_amounts, shape.amounts);
}

void StoreCurrencyPanel::ScrollTo(Ref<ScrollView> scroll, Ref<Component> target)
{
    // This also settles the layout, which a panel that has just been filled still awaits.
    scroll->SetNormalizedPosition(Axis::Vertical, 1);
    if (!target || !target->Owner()->IsActiveInHierarchy())
        return;
    const Vector2 centred = CommonUtils::GetCenteredNormalizedPosition(target->GetRectTransform(), scroll->content,
                                                                       scroll->Viewport(), scroll);
    scroll->SetNormalizedPosition(Axis::Vertical, centred.y);
}

void StoreCurrencyPanel::Refresh()
{
    const StoreFunctions store = gamestate()->Store();
    const bool usesTokens = Registry::currencies_manager.Call("use_gacha_tokens").GetBool();
    const Keys eventTokens = usesTokens && store.AllowEventTokensInStore() ? store.GetEventTokensOnDisplay() : Keys();
    const Keys premiumTokens = usesTokens ? store.GetPremiumTokensOnDisplay() : Keys();
    const Keys& gems = store.GetIAPsOnDisplay();

    AddCurrency(m_eventTokensContainer, eventTokens, CurrencyType::EventToken,
                &ConfirmPurchasePopupScreen::ShowEventTokens);
    AddIAPs(m_premiumTokensContainer, premiumTokens, CurrencyType::PremiumToken);
    AddIAPs(m_gemsContainer, gems, CurrencyType::Premium);
    AddCurrency(m_coinsContainer, store.GetCurrencyConversionOnDisplay(), CurrencyType::Regular,
                &ConfirmPurchasePopupScreen::ShowCoin);
    if (!gems.empty())
        m_firstTimeGemBonusDisplay->UpdateDisplay(gamestate(), gems.front());
    // The tab before this one may have left its tokens there.
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(premiumTokens.empty() ? CurrencyType::Energy
                                                                                        : CurrencyType::PremiumToken));
    ScrollTo(m_scroll, nullptr);
}

void StoreCurrencyPanel::AddIAPs(Ref<ItemPanel> list, const Keys& keys, CurrencyType currency)
{
    // It has no owner: what is paid for must be claimed, whatever has become of the panel.
    const auto onPaid = [panel = Ref(this), currency](const std::string& key, const Purchases::IAPResult& result,
                                                      Vector3 position) {
        Purchases::OnIAPPurchaseCallback(key, result, position, currency);
        AfterPurchase(panel);
    };
    const IAPFunctions iaps = gamestate()->IAPs();
    FillList(list, keys, [&](const std::string& key, StorePurchaseItemButton& entry) {
        const IAPFunctions::IAPProduct product = iaps.GetIAPProduct(key);
        const int64_t base = iaps.GetIAPCurrencyReward(key, 0).ValueOr(currency, 0);
        const double multiplier = iaps.GetFirstTimeBonus(key);
        const int64_t shown = multiplier > 1 ? RoundHalfToEven<int64_t>(multiplier * base) : base;
        const std::string bonus = iaps.GetFirstTimeBonusDisplay(key);

        entry.SetBackground(Background::Premium);
        entry.SetVisualTuning(iaps.GetIAPVisualKey(key));
        entry.SetBonusState(!bonus.empty(), bonus);
        entry.SetRewardAmount(ToText(shown, kAmountFormat), Colors::kWhite);
        entry.SetBaseAmount(shown == base ? "" : ToText(base, kAmountFormat));
        Purchases::ShowPrice(entry.currencyButton, product);
        entry.SetOnClickCallback([=] {
            Tuning::menuAudio()->buttonMed.Play();
            ConfirmPurchasePopupScreen::ShowIAP(product, currency);
            ConfirmPurchasePopupScreen::SetSuccessIAPCallback(onPaid);
        });
    });
}

void StoreCurrencyPanel::AddCurrency(Ref<ItemPanel> list, const Keys& keys, CurrencyType currency,
                                     ConfirmMethod confirmPurchasePopupMethod)
{
    const auto onBought = [panel = Ref(this), currency](const std::string& key, const Purchases::Conversion& result,
                                                        Vector3 position) {
        Purchases::OnCurrencyPurchaseCallback(key, result, position, currency);
        AfterPurchase(panel);
    };
    const StoreFunctions store = gamestate()->Store();
    FillList(list, keys, [&](const std::string& key, StorePurchaseItemButton& entry) {
        const int64_t amount = store.GetCurrencyConversionItemRewards(key).ValueOr(currency, 0);
        entry.SetBackground(Background::Regular);
        entry.SetVisualTuning(store.GetCurrencyConversionItemVisualKey(key));
        entry.SetPriceText(store.GetCurrencyConversionItemCost(key));
        entry.SetRewardAmount(ToText(amount, kAmountFormat), Colors::kWhite);
        entry.SetOnClickCallback([=] {
            Tuning::menuAudio()->buttonMed.Play();
            confirmPurchasePopupMethod(key);
            ConfirmPurchasePopupScreen::SetSucessfullCoinCallback(onBought);
        });
    });
}

void StoreCurrencyPanel::AfterPurchase(Ref<StoreCurrencyPanel> panel)
{
    if (!panel || !panel->IsActiveAndEnabled())
        return;
    panel->onPurchased();
    panel->Refresh();
}

void StoreCurrencyPanel::ScrollToSection(StoreScreen::StoreSection section)
{
    using enum StoreScreen::StoreSection;
    const std::pair<StoreScreen::StoreSection, Ref<Component>> targets[] = {
        {FreeStuff, m_freeStuffContainer},
        {PremiumOffers, m_gemsContainer},
        {RegularOffers, m_coinsContainer},
        {PremiumTokenOffers, m_premiumTokensContainer}};
    for (const auto& [name, target] : targets)
        if (name == section)
            return ScrollTo(m_scroll, target);
    ScrollTo(m_scroll, nullptr);
}

void StoreCurrencyPanel::ShowTapJoyOfferwall()
{
    const auto onAnswer = [this](bool success) {
        m_offerwallButton->SetInteractable(true);
        // Last, since it hurries on the answer to an earlier message, which may close this page.
        if (!success)
            GenericPopupScreen::Show("TAPJOY_ERROR_TITLE", "TAPJOY_ERROR_BODY", false, false);
    };
    m_offerwallButton->SetInteractable(false);
    TapJoyManager::Instance()->ShowOfferwall({this, onAnswer});
}
