#include "client/match/presentation/hud/HudWidgets.h"

#include "client/common/Localization.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/presentation/hud/InGameInfo.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/render/VectorArt.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(MatchCard);
REGISTER_CLASS(PitchButton);
REGISTER_CLASS(PitchSelectTimer);
REGISTER_CLASS(MatchMenuButton);

namespace {

// The key of a portrait's kit.
constexpr const char* kKit = "main";

} // namespace

void MatchCard::MarkFields(Marks<MatchCard>& marks)
{
    marks[&MatchCard::infoButton].EmptyByDefault();
}

void MatchCard::Show(const std::string& cardId, int cardLevel, int side)
{
    DressCard(*cardDetails, side);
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

Color TeamColor(int side)
{
    const auto& colors = Tuning::uiVisual()->hud;
    return side == 0 ? colors.userTextColour : colors.opponentTextColour;
}

void DressCard(CardDetailsWidget& card, int side)
{
    card.playerImage->SetKeyColors({{kKit, TeamColor(side)}});
}

void DressAvatar(ProfilePicture& avatar, int side)
{
    const Ref<Sprite> portrait = avatar.rosterIcon->GetSprite();
    // The picture of an account has no kit.
    if (portrait && portrait->Art() && portrait->Art()->Colors().Contains(kKit))
        avatar.rosterIcon->SetSprite(portrait->Recoloured({{kKit, TeamColor(side)}}));
}

void ShowAvatar(ProfilePicture& avatar, int side, const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    avatar.SetupForSide(side, gamestate);
    DressAvatar(avatar, side);
}

Routine ShowBonusPitch(Ref<SceneObject> ribbon)
{
    const auto timing = gamestate()->Game().BonusPitch();
    ribbon->SetActive(true);
    PanelMotion::Punch(ribbon->GetTransform(), 1.2f, timing.Popup, 1);
    co_await Seconds{timing.Popup + timing.TimeShown + timing.Popout};
    ribbon->SetActive(false);
}
