/*
 * Puts a choice of bat between a play button and the action behind it while a race runs. Show
 * keeps the caller's action, the cards are filled on opening and on each refresh, and a pick
 * arrives as an event. The action runs only once a bat is picked; until then the play button
 * brings up a callout.
 */
#include "client/ui/modes/race/MetagameBatSelectScreen.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/modes/race/MetagameBatSelectWidget.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

REGISTER_CLASS(MetagameBatSelectScreen);

void MetagameBatSelectScreen::Show(const Callback<>& onPlayPressed)
{
    if (Tutorial::IsActive() || gamestate()->Metagame().GetActiveMetagame().empty())
        return onPlayPressed();
    Open()->m_onPlayPressed = onPlayPressed;
}

void MetagameBatSelectScreen::OnWake()
{
    GamePopup::OnWake();
    EventManager::AddListener(this, &MetagameBatSelectScreen::OnBatSelected);
}

void MetagameBatSelectScreen::OnOpen()
{
    GamePopup::OnOpen();
    Populate();
}

void MetagameBatSelectScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Populate();
}

void MetagameBatSelectScreen::Populate()
{
    m_selectBatCallout->Owner()->SetActive(false);
    // A refresh drops an earlier pick too, so the player has to choose again.
    m_selectedBat.clear();
    const std::string metagameId = gamestate()->Metagame().GetActiveMetagame();
    // The race can end after Show has checked for it. The popup then closes without running the
    // action.
    if (metagameId.empty())
        return Close();

    std::vector<std::string> bats = gamestate()->Metagame().GetBatIds(metagameId);
    const std::string active = gamestate()->Bats().GetActiveBat();
    // Slot 0 takes the active bat, or the default bat if the active one is already among the
    // race's. With race bats A and B, an active C gives C, A, B, while an active A gives the
    // default, A, B.
    bats.insert(bats.begin(), IndexOf(bats, active) < 0 ? active : gamestate()->Bats().GetDefaultBat());
    const std::string offer = gamestate()->Store().GetMetagameBatOfferKey();
    // Index 0 of the offer stands for the race's first bat, which the insertion above has moved to
    // slot 1.
    const bool isFirstBatFree = !offer.empty() && IndexOf(gamestate()->Store().GetSalesOfferIndices(offer), 0) >= 0;
    for (size_t slot = 0; slot < m_batCardWidgets.size(); ++slot) {
        m_batCardWidgets[slot]->Owner()->SetActive(slot < bats.size());
        if (slot < bats.size())
            m_batCardWidgets[slot]->Setup(metagameId, bats[slot], false, slot == 1 && isFirstBatFree);
    }
}

void MetagameBatSelectScreen::OnBatSelected(const BatSelectWidget::BatSelectedEvent& event)
{
    m_selectedBat = event.BatId;
    m_selectBatCallout->Owner()->SetActive(false);
}

void MetagameBatSelectScreen::PressPlayButton()
{
    if (!m_selectedBat.empty())
        return m_onPlayPressed();
    m_selectBatCallout->Owner()->SetActive(true);
    m_selectBatCallout->Show(m_selectBatCallout->GetTransform()->Position(),
                             Localization::Get("PENNANT_RACE_SELECT_A_BAT_TEXT"));
}
