#include "client/match/presentation/hud/HudWidgets.h"

#include "client/common/Localization.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/presentation/hud/InGameInfo.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(MatchCard);
REGISTER_CLASS(PitchButton);
REGISTER_CLASS(PitchSelectTimer);
REGISTER_CLASS(MatchMenuButton);

void MatchCard::MarkFields(Marks<MatchCard>& marks)
{
    marks[&MatchCard::infoButton].EmptyByDefault();
}

void MatchCard::Show(const std::string& cardId, int cardLevel)
{
    cardDetails->ShowFace(cardId);
    level->SetText(Format(Localization::Get("CARD_LEVEL_TEXT_FORMAT"), cardLevel));
    if (infoButton)
        infoButton->Setup(cardId);
    Owner()->SetActive(true);
}

void PitchButton::SetPitch(const PitchData& pitch)
{
    pitchIcon->SetSprite(pitch.icon);
    pitchAbbreviationText->SetText(pitch.pitchAbbreviation());
}

void PitchButton::SetSelected(bool selected)
{
    buttonImage->SetColor(selected ? selectedColor : normalColor);
    pitchAbbreviationText->SetColor(selected ? selectedTextColor : Colors::kWhite);
}

void PitchSelectTimer::Show(TimeSpan duration)
{
    m_anim.Kill();
    progress->SetFillAmount(0);
    m_anim = Tweens::Fill(progress, 1, static_cast<float>(duration.TotalSeconds())).With(Ease::Linear);
    Owner()->SetActive(true);
}

void PitchSelectTimer::Hide()
{
    m_anim.Kill();
    Owner()->SetActive(false);
}

void MatchMenuButton::OnClick()
{
    EventManager::Raise(GameEvents::MatchMenuEvent());
}
