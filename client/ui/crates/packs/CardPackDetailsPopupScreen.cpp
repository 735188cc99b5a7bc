#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/DetailsPopups.h"
#include "client/ui/crates/packs/CardPackContents.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/packs/PerksInfoWidget.h"
#include "client/ui/crates/reveal/TokenItemWidget.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/lists/ScrollHelpers.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardPackDetailsPopup);
REGISTER_CLASS(CardPackDetailsPopupScreen);
REGISTER_CLASS(CardPackPlayerCardPopupScreen);

using namespace GameServer;

namespace {

constexpr float kFadeSeconds = 0.25f;

} // namespace

void CardPackDetailsPopup::MarkFields(Marks<CardPackDetailsPopup>& marks)
{
    marks[&CardPackDetailsPopup::cardpackContents].EmptyByDefault();
    marks[&CardPackDetailsPopup::chanceCardpackContents].EmptyByDefault();
    marks[&CardPackDetailsPopup::perkInfoWidget].EmptyByDefault();
}

void CardPackDetailsPopup::Show()
{
    for (const Ref<SceneObject>& part : {Owner(), fade->Owner(), mainContainer})
        part->SetActive(true);
    Tweens::KillAll(fade);
    fade->SetAlpha(0);
    Tweens::Fade(fade, 0.6f, kFadeSeconds);
    PanelMotion::Punch(mainContainer->GetTransform(), 0.2f, 0.5f);
}

void CardPackDetailsPopup::Hide()
{
    Tweens::KillAll(mainContainer->GetTransform());
    Tweens::Scale(mainContainer->GetTransform(), 0, 0.35f).OnComplete(this, &CardPackDetailsPopup::ForceHide);
    Tweens::Fade(fade, 0, kFadeSeconds);
}

void CardPackDetailsPopup::ForceHide()
{
    fade->Owner()->SetActive(false);
    mainContainer->SetActive(false);
    if (m_onHideCallback)
        m_onHideCallback();
}

void CardPackDetailsPopup::Populate(const GameState& gamestate, const std::string& packId)
{
    packImage->SetData(gamestate, packId);
    if (cardpackContents)
        cardpackContents->Populate(gamestate, packId, 0);
    if (chanceCardpackContents)
        chanceCardpackContents->Populate(gamestate, packId);
    if (perkInfoWidget)
        perkInfoWidget->SetCrateKey(packId);
    tokenContainer->SetActive(PopulateTokens(*guaranteedTokens, *chanceOfTokens, packId));
    resetScroll->ResetPosition();
}

void CardPackDetailsPopupScreen::Show(const std::string& cardPackId)
{
    if (const Ref<CardPackDetailsPopupScreen> screen = Open())
        screen->SetupScreen(cardPackId);
}

void CardPackDetailsPopupScreen::OnClose()
{
    GamePopup::OnClose();
    m_currentCrateKey.clear();
}

void CardPackDetailsPopupScreen::SetupScreen(const std::string& cardpackId)
{
    if (std::exchange(m_currentCrateKey, cardpackId) == cardpackId)
        return;
    popup->Show();
    popup->Populate(gamestate(), cardpackId);
    popup->SetOnHideCallback([] { Close(); });
}

void CardPackPlayerCardPopupScreen::Show(const std::string& cardId)
{
    if (const Ref<CardPackPlayerCardPopupScreen> screen = Open())
        screen->SetupScreen(cardId, true);
}

void CardPackPlayerCardPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen(m_cardId, false);
}

void CardPackPlayerCardPopupScreen::SetupScreen(std::string cardId, bool animateScreenTransition)
{
    m_cardId = std::move(cardId);
    titleText->SetText(Localization::Get("CARD_DETAILS_VIEW_SELECTED_TITLE"));
    cardDetailsWidget->SetupWidget(m_cardId);
    cardDetailsWidget->HideUpgradeButton();
    if (animateScreenTransition)
        DetailsPopups::AnimateIn(dialogPanel, dimmerPanel);
    gamestate()->ExecuteCommand(CommandApi::IncrementCardViewedCount{.cardId = m_cardId});
}
