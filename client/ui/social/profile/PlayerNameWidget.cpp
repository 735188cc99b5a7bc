/*
 * Shows a name in the colour, outline and sheen that fit its owner. The first SetName remembers
 * the text's own look, so that a widget used again for somebody without the pass gets it back.
 */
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
    // Needs m_hasSeasonPass to be set already. Once a base colour is stored, the text's present
    // colour is ignored, as it may be that of the pass.
    OverrideBaseColor(m_startingColor.value_or(playerName->GetColor()));

    // The colour of the pass is too light to stand on Cream without its outline.
    TextStyle style = playerName->Style();
    m_startingOutlineAlpha = m_startingOutlineAlpha.value_or(style.outline.color.a);
    style.outline.color.a = hasSeasonPass ? 1 : *m_startingOutlineAlpha;
    playerName->SetStyle(style);
    if (sheen)
        ShowSheen();
}

// Right behind the name, which begins on the left or stands in the middle.
void PlayerNameWidget::ShowSheen()
{
    sheen->SetActive(m_hasSeasonPass);
    const float anchor = playerName->Style().alignment == TextAlignment::Left ? 0 : 0.5f;
    // Measured after text and style are set. A name wider than its rect counts as no longer than
    // the rect.
    const float length = std::min(playerName->PreferredSize().x, playerName->GetRectTransform()->Size().x);
    const Ref<RectTransform> place = sheen->GetRectTransform();
    place->SetAnchorMin({anchor, place->AnchorMin().y});
    place->SetAnchorMax({anchor, place->AnchorMax().y});
    // For a length of 200 this is 200 from the left edge, or 100 from the middle.
    place->SetAnchoredPosition({length * (1 - anchor), place->AnchoredPosition().y});
}

void PlayerNameWidget::OverrideBaseColor(Color color)
{
    m_startingColor = color;
    // The new base colour is stored even while the pass colour covers it, and shows at the next
    // SetName without the pass.
    playerName->SetColor(m_hasSeasonPass ? Tuning::uiVisual()->screen.hasSeasonPassColor : color);
}
