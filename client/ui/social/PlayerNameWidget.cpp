#include "client/ui/social/PlayerNameWidget.h"

#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PlayerNameWidget);

void PlayerNameWidget::MarkFields(Marks<PlayerNameWidget>& marks)
{
    marks[&PlayerNameWidget::sheen].EmptyByDefault();
}

void PlayerNameWidget::SetName(const std::string& name, bool hasSeasonPass)
{
    m_name = name;
    m_hasSeasonPass = hasSeasonPass;
    playerName->SetText(EscapeMarkup(name));
    OverrideBaseColor(m_startingColor.value_or(playerName->GetColor()));
    if (sheen)
        sheen->SetActive(hasSeasonPass);
}

void PlayerNameWidget::OverrideBaseColor(Color color)
{
    m_startingColor = color;
    playerName->SetColor(m_hasSeasonPass ? Tuning::uiVisual()->screen.hasSeasonPassColor : color);
}
