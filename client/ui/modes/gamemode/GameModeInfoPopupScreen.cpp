#include "client/ui/modes/gamemode/GameModeInfoPopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/modes/GameModeScreen.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(GameModeInfoPopupDialog);
REGISTER_CLASS(GameModeInfoPopupScreen);

void GameModeInfoPopupDialog::Show()
{
    const bool isPennant = GameModeScreen::GameType() == GameModeScreen::GameModeType::PennantRace;
    const auto& images = Tuning::uiVisual()->GameMode;
    m_titleText->SetText(Localization::Get(isPennant ? "PENNANT_RACE_EVENT" : "HOME_RUN_BLAST_EVENT"));
    m_rulesText->SetText(Localization::Get(isPennant ? "PENNANT_RACE_RULES" : "HOME_RUN_BLAST_RULES_TEXT"));
    m_rulesImage->SetSpriteName(isPennant ? images.PennantRaceRulesImage : images.HomeRunBlastRulesImage);
    ShowBats();
    SetPage(0);
}

void GameModeInfoPopupDialog::ShowBats()
{
    const std::vector<std::string> bats = gamestate()->GameModes().GetBatIds(GameModeScreen::gameModeTuningKey());
    for (size_t i = 0; i < m_batCardWidgets.size(); ++i) {
        m_batCardWidgets[i]->Owner()->Parent()->SetActive(i < bats.size());
        if (i >= bats.size())
            continue;
        m_batCardWidgets[i]->Setup(bats[i]);
        At(m_bonusTexts, i)->SetText(BatDisplay::GameModeBonusText(bats[i]));
    }
}

void GameModeInfoPopupDialog::SetPage(int page)
{
    m_currentPage = page;
    for (int i = 0; i < std::ssize(m_pages); ++i) {
        m_pages[i]->SetActive(i == page);
        At(m_pageIndicators, i)->SetColor(i == page ? m_selectedPage : m_nonSelectedPage);
    }
    m_okButtonText->SetText(Localization::Get(page == 0 ? "HUD_NEXT_PLAYER_TEXT" : "ENTER_EVENT_BUTTON"));
}

void GameModeInfoPopupDialog::OnOkButtonClicked()
{
    if (m_currentPage + 1 < std::ssize(m_pages))
        SetPage(m_currentPage + 1);
    else
        onFinished();
}

void GameModeInfoPopupScreen::Show(bool showCloseButton)
{
    const Ref<GameModeInfoPopupScreen> popup = Open();
    popup->closeButton->Owner()->SetActive(showCloseButton);
    popup->m_gameModeInfoPopupDialog->onFinished = &GameModeInfoPopupScreen::Close;
    popup->m_gameModeInfoPopupDialog->Show();
}

void GameModeInfoPopupScreen::OnClose()
{
    GamePopup::OnClose();
    GameModeScreen::SetShowingInfoPopup(false);
}
