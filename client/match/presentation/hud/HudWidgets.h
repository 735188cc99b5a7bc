#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/base/Event.h"
#include "engine/base/TimeSpan.h"
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

class CardDetailsWidget;
class InGameCardInfoButton;
class PitchData;
class ProfilePicture;

namespace engine {
class Graphic;
class Image;
class Text;
} // namespace engine

// A player's card in a match, in the colours of its team. Its level is given, since it may be the opponent's.
class MatchCard : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(const std::string& cardId, int cardLevel, int side);
    void Hide() { Owner()->SetActive(false); }

    static void MarkFields(Marks<MatchCard>&);

    Ref<CardDetailsWidget> cardDetails;
    Ref<Text> level;
    Ref<InGameCardInfoButton> infoButton;

private:
    BOOST_DESCRIBE_CLASS(MatchCard, (Component), (cardDetails, level, infoButton), (), ())
};

class PitchButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void OnClick() { onClickAction(); }
    void SetPitch(const PitchData&);
    void SetSelected(bool selected);

    Ref<Graphic> buttonImage;
    Ref<Image> pitchIcon;
    Ref<Text> pitchAbbreviationText;
    Color normalColor;
    Color selectedColor;
    Color selectedTextColor{1, 0.9215686f, 0.01568628f, 1};
    Callback<> onClickAction;

private:
    BOOST_DESCRIBE_CLASS(PitchButton, (Component),
                         (buttonImage, pitchIcon, pitchAbbreviationText, normalColor, selectedColor, selectedTextColor,
                          OnClick),
                         (), ())
};

// A ring that fills while a pitch is chosen. It ends nothing: the turn keeps its own clock.
class PitchSelectTimer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(TimeSpan duration);
    void Hide();

    Ref<Image> progress;

private:
    Tween m_anim;

    BOOST_DESCRIBE_CLASS(PitchSelectTimer, (Component), (progress), (), ())
};

class MatchMenuButton : public Component {
public:
    void OnClick();

    BOOST_DESCRIBE_CLASS(MatchMenuButton, (Component), (OnClick), (), ())
};

Color TeamColor(int side);
void DressCard(CardDetailsWidget&, int side);
void DressAvatar(ProfilePicture&, int side);
void ShowAvatar(ProfilePicture&, int side, const std::shared_ptr<GameServerManager::GameStateApi>&);
Routine ShowBonusPitch(Ref<SceneObject> ribbon);
