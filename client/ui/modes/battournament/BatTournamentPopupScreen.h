#pragma once

#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"

class DynamicImage;
class DynamicImageSlamPresentation;
class ItemPanel;
class TimerText;

// What both bats may add to the coins of a win: a row of the popup's table.
class BatTournamentBonusEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetBgColor(Color color) { bg->SetColor(color); }
    void SetLeagueIcon(Ref<Sprite> icon) { leagueIcon->SetSprite(icon); }
    // Marks a row as the player's.
    void ShowYouBanner(bool show);
    // Both are fractions.
    void SetBatBonus(float bonus1, float bonus2);

    static void MarkFields(Marks<BatTournamentBonusEntry>&);

    Ref<Graphic> bg;
    Ref<Image> leagueIcon;
    Ref<SceneObject> youBanner;
    Ref<Text> bat1, bat2;

private:
    BOOST_DESCRIBE_CLASS(BatTournamentBonusEntry, (Component), (bg, leagueIcon, youBanner, bat1, bat2), (), ())
};

// The two bats that earn more coins in ordinary matches while the event runs. There is nothing to enter.
class BatTournamentPopupScreen : public GamePopup<BatTournamentPopupScreen> {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType);

private:
    void Init(const std::string& eventKey, DateTime end);
    Routine ShowTimeLeft(DateTime end);

    Ref<TimerText> m_timeLeftText;
    Ref<Text> m_bat1Text, m_bat2Text;
    Ref<DynamicImage> m_bat1Image, m_bat2Image;
    Ref<Text> m_bat1Bonus, m_bat2Bonus;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<ItemPanel> m_bonusTable;
    // Of the table's rows.
    std::vector<Ref<Sprite>> m_bonusIcons;

    RoutineHandle m_timeLeft;

    BOOST_DESCRIBE_CLASS(BatTournamentPopupScreen, (GamePopup), (), (),
                         (m_timeLeftText, m_bat1Text, m_bat2Text, m_bat1Image, m_bat2Image, m_bat1Bonus, m_bat2Bonus,
                          m_presentation, m_bonusTable, m_bonusIcons))
};
