#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/base/DateTime.h"

namespace GameServer {
struct OpEventInfo;
}

class BatCardWidget;
class DynamicImage;
class ItemPanel;

// One stat of a bat. It hides when the bat lacks that stat.
class BatStatWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // `noBonuses` stands in the list's place for a bat without stats.
    static void Populate(Ref<ItemPanel>, const std::string& batId, Ref<SceneObject> noBonuses);
    void SetData(const std::string& batId, const std::string& statId);

    Ref<Image> statImage;
    Ref<Text> statTitle;
    Ref<Text> statDescription;

private:
    BOOST_DESCRIBE_CLASS(BatStatWidget, (Component), (statImage, statTitle, statDescription), (), ())
};

// What a bat adds in one event or game mode.
class BatBonusItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const GameServer::OpEventInfo&, const std::string& batId);
    void Setup(const std::string& gameModeKey, const std::string& batId);

    Ref<DynamicImage> eventIcon;
    Ref<Text> bonusText;

private:
    BOOST_DESCRIBE_CLASS(BatBonusItemWidget, (Component), (eventIcon, bonusText), (), ())
};

// What a bat adds in all that is running. It hides when that is nothing.
class BatBonusDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // With an event key, only events of its kind count.
    void Setup(DateTime eventTime, const std::string& batId, const std::string& eventKey);

    Ref<ItemPanel> bonusItemsList;

private:
    BOOST_DESCRIBE_CLASS(BatBonusDisplayWidget, (Component), (bonusItemsList), (), ())
};

// A bat in the choice of bats: what it does, and the button that gets it into the player's hands.
class BatInfoWidget : public GameMenuWidget {
public:
    static void MarkFields(Marks<BatInfoWidget>&);

    void Setup(const std::string& batId);
    void UpdateButtonDisplay();

    Ref<ItemPanel> statInfoList;
    Ref<BatCardWidget> batCardWidget;
    Ref<SceneObject> swapButton;
    Ref<SceneObject> storeButton;
    Ref<SceneObject> eventBonusBadge;
    Ref<SceneObject> noBonusesDisplayContainer;
    Ref<BatBonusDisplayWidget> batBonusDisplay;

private:
    Ref<SceneObject> m_batActiveObject;

    std::string m_batId;

    BOOST_DESCRIBE_CLASS(BatInfoWidget, (GameMenuWidget),
                         (statInfoList, batCardWidget, swapButton, storeButton, eventBonusBadge,
                          noBonusesDisplayContainer, batBonusDisplay),
                         (), (m_batActiveObject))
};

// A bat's details. It needs no screen stack, so the match shows it too.
class BatInfoPopupDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(const std::string& batId, DateTime eventTime, const std::string& eventKey);
    void Hide() { Owner()->SetActive(false); }

    Ref<Transform> dialogPanel;
    Ref<Text> titleText;
    Ref<ItemPanel> statInfoList;
    Ref<DynamicImage> batImage;
    Ref<SceneObject> noBonusesDisplayContainer;
    Ref<BatBonusDisplayWidget> batBonusDisplay;

private:
    BOOST_DESCRIBE_CLASS(BatInfoPopupDialog, (Component),
                         (dialogPanel, titleText, statInfoList, batImage, noBonusesDisplayContainer, batBonusDisplay,
                          Hide),
                         (), ())
};

class BatInfoPopupScreen : public GamePopup<BatInfoPopupScreen> {
public:
    static void Show(const std::string& key);
    void OnCloseButtonClicked() override { OnBackPressed(); }
    void OnOkButtonClicked() override {}

    Ref<BatInfoPopupDialog> batInfoPopup;

private:
    BOOST_DESCRIBE_CLASS(BatInfoPopupScreen, (GamePopup), (batInfoPopup), (), ())
};
