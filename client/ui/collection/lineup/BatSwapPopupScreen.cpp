#include "client/ui/collection/lineup/BatSwapPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/CommonUtils.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/BatPurchasePopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SelectBatWidget);
REGISTER_CLASS(BatSwapPopupScreen);

namespace CommandApi = GameServer::CommandApi;

namespace {

constexpr int kColumns = 4;
constexpr int kHeldBatArea = 4;
constexpr float kCalloutDelay = 0.5f;

const StartupHook kReload{StartupHook::Reset, &BatSwapPopupScreen::Reload};

} // namespace

void SelectBatWidget::SetData(const std::string& batId)
{
    cardWidget->Setup(batId);
    stateButton->Setup(batId);
}

void SelectBatWidget::SetEquipped(bool isEquipped)
{
    cardWidget->SetHighlighted(isEquipped);
    stateButton->Refresh();
}

void BatSwapPopupScreen::Show(const OnBatSwapped& swapCB)
{
    Open()->m_batSwapCB = swapCB;
}

void BatSwapPopupScreen::Reload()
{
    OnSwapButtonEnabled.Clear();
    OnBatSwapPressed.Clear();
}

void BatSwapPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    Populate();
}

void BatSwapPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Populate();
}

void BatSwapPopupScreen::OnClose()
{
    GamePopup::OnClose();
    m_batSwapCB = {};
    // A callout may hang in this popup, and the guide may have stopped the list.
    CalloutScreen::Hide();
    scrollRect->SetEnabled(true);
}

void BatSwapPopupScreen::Populate()
{
    if (!m_compareBatWidget)
        m_compareBatWidget = Instantiate(selectedBatWidget, selectedBatWidget->Owner()->Parent());

    const GameServer::BatFunctions bats = gamestate()->Bats();
    m_batMap.Clear();
    batsList->Populate(bats.GetAllBats(true), [&](const std::string& id, Ref<SceneObject> item) { AddBats(id, item); });
    UpdateEquippedBat(bats.GetActiveBat());
    UpdateSelectedBat(bats.GetActiveBat());

    PanelMotion::PopIn(dialogPanel);
    if (bats.GetEquipPipCount() >= 1)
        gamestate()->ExecuteCommand(CommandApi::UpdateEquipPipCooldown{});
    StartRoutine(ScrollToSelected());
}

void BatSwapPopupScreen::AddBats(const std::string& batId, Ref<SceneObject> item)
{
    const auto entry = item->GetComponent<SelectBatWidget>();
    entry->SetData(batId);
    entry->SetOnClickCallback({this, [this, batId] {
                                   audioEvents()->buttonMed.Play();
                                   UpdateSelectedBat(batId);
                               }});
    m_batMap.Set(batId, entry);
}

void BatSwapPopupScreen::UpdateEquippedBat(const std::string& batId)
{
    for (const auto& [id, entry] : m_batMap)
        entry->SetEquipped(id == batId);
    selectedBatWidget->Setup(batId);
}

void BatSwapPopupScreen::UpdateSelectedBat(const std::string& batId)
{
    m_selectedBatId = batId;
    m_compareBatWidget->Owner()->SetActive(batId != gamestate()->Bats().GetActiveBat());
    m_compareBatWidget->Setup(batId);
    CalloutCheck();
}

Routine BatSwapPopupScreen::ScrollToSelected()
{
    co_await NextFrame{};
    if (const Ref<SelectBatWidget> entry = m_batMap.ValueOr(m_selectedBatId, {}))
        HighlightTargetPanel(entry->GetRectTransform());
    else
        scrollRect->SetNormalizedPosition(Axis::Vertical, 1);
}

void BatSwapPopupScreen::HighlightTargetPanel(Ref<RectTransform> entry)
{
    const Ref<RectTransform> view = batsListContainer->Owner()->Parent()->GetRectTransform();
    scrollRect->SetNormalizedPosition(
        Axis::Vertical, CommonUtils::GetCenteredNormalizedPosition(entry, batsListContainer, view, scrollRect).y);
}

void BatSwapPopupScreen::OnSwapClicked()
{
    const std::string batId = m_selectedBatId;
    gamestate()->ExecuteCommand(CommandApi::SwapActiveBat{.batId = batId});
    if (gamestate()->Bats().GetActiveBat() != batId)
        return Populate();

    UpdateEquippedBat(batId);
    UpdateSelectedBat(batId);
    m_batSwapCB(batId);
    OnBatSwapPressed(batId);
}

void BatSwapPopupScreen::OnGoStoreClicked()
{
    if (gamestate()->Bats().IsSpecialOfferBat(m_selectedBatId))
        StoreScreen::OpenToSpecialOffer(true, gamestate()->Store().GetBatIAPOffer(m_selectedBatId), -1);
    else
        BatPurchasePopupScreen::Show(m_selectedBatId);
}

Ref<RectTransform> BatSwapPopupScreen::GetBlockingArea(int index)
{
    return index != -1 && Instance() ? At(Instance()->blockingAreas, index) : nullptr;
}

void BatSwapPopupScreen::HighlightBlockingGuidePopup()
{
    const Ref<SelectBatWidget> entry = FirstHeldBat();
    if (!entry)
        return;
    const Ref<RectTransform> area = At(blockingAreas, kHeldBatArea);
    area->Owner()->SetParent(entry->Owner(), Placement::KeepLocal);
    area->SetValues({.anchorMin{0, 0}, .anchorMax{1, 1}, .sizeDelta{}});
    area->SetLocalScale({1, 1, 1});
    StartRoutine(HighlightOnceLaidOut(entry->GetRectTransform()));
}

Routine BatSwapPopupScreen::HighlightOnceLaidOut(Ref<RectTransform> entry)
{
    co_await NextFrame{};
    co_await NextFrame{};
    HighlightTargetPanel(entry);
    scrollRect->SetEnabled(false);
}

Ref<SelectBatWidget> BatSwapPopupScreen::FirstHeldBat() const
{
    for (const auto& [id, entry] : m_batMap)
        if (gamestate()->Bats().GetBatCount(id) >= 1)
            return entry;
    return nullptr;
}

void BatSwapPopupScreen::CalloutCheck()
{
    const GameServer::BatFunctions bats = gamestate()->Bats();
    if (CalloutManager::SwapBatsCheck()) {
        if (m_selectedBatId == bats.GetActiveBat() || bats.GetBatCount(m_selectedBatId) < 1)
            return SetBatCallout(FirstHeldBat(), "SwapBats");
        CalloutScreen::Show(CalloutItemOrientation::BOTTOM_RIGHT, CalloutLocation::Of(m_compareBatWidget), "SwapBats",
                            kCalloutDelay, false);
        CalloutScreen::SetParent(m_compareBatWidget->GetTransform());
        OnSwapButtonEnabled();
    } else if (CalloutManager::SwapBetterBatCheck() && bats.HasBetterBatAvailable()) {
        gamestate()->ExecuteCommand(CommandApi::BetterBatCalloutViewed{});
        SetBatCallout(m_batMap.ValueOr(bats.GetBetterBat(), {}), "UpgradeToBetterBat");
    } else {
        CalloutScreen::Hide();
    }
}

// The bubble opens towards the inside of the grid.
void BatSwapPopupScreen::SetBatCallout(Ref<SelectBatWidget> entry, const std::string& calloutName)
{
    using enum CalloutItemOrientation;
    if (!entry)
        return;
    const int index = IndexOf(m_batMap.Values(), entry);
    const bool isInLastRow = index / kColumns == (static_cast<int>(m_batMap.size()) - 1) / kColumns;
    const bool isInLastColumn = index % kColumns == kColumns - 1;
    const auto orientation =
        isInLastRow ? (isInLastColumn ? BOTTOM_RIGHT : BOTTOM_LEFT) : (isInLastColumn ? TOP_RIGHT : TOP_LEFT);
    CalloutScreen::Show(orientation, CalloutLocation::Of(entry), calloutName, kCalloutDelay, false);
    CalloutScreen::SetParent(batsListContainer);
}
