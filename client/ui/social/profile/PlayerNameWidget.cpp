#include "client/ui/social/profile/PlayerNameWidget.h"

#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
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
    playerName->SetText(PlainText(name));
    OverrideBaseColor(m_startingColor.value_or(playerName->GetColor()));

    // The colour of the pass is too light to stand on Cream without its outline.
    TextStyle style = playerName->Style();
    m_startingOutlineAlpha = m_startingOutlineAlpha.value_or(style.outline.color.a);
    style.outline.color.a = hasSeasonPass ? 1 : *m_startingOutlineAlpha;
    playerName->SetStyle(style);
    if (sheen)
        ShowSheen();
}

// Right behind a name that begins on the left. Elsewhere it stays where the template has put it.
void PlayerNameWidget::ShowSheen()
{
    sheen->SetActive(m_hasSeasonPass);
    if (playerName->Style().alignment != TextAlignment::Left)
        return;
    const Ref<RectTransform> place = sheen->GetRectTransform();
    const float end = std::min(playerName->PreferredSize().x, playerName->GetRectTransform()->Size().x);
    place->SetAnchoredPosition({end, place->AnchoredPosition().y});
}

void PlayerNameWidget::OverrideBaseColor(Color color)
{
    m_startingColor = color;
    playerName->SetColor(m_hasSeasonPass ? Tuning::uiVisual()->screen.hasSeasonPassColor : color);
}
