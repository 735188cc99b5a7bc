#pragma once

#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"

class DynamicImage;
class ItemPanel;
class OverrideShader;
class TabSystem;

// One tab each for emotes, home-run celebrations and ball trails.
class CustomizationScreen : public GameMenu<CustomizationScreen> {
public:
    static void Show(GameServer::CosmeticType);

    void SetTitleBar(const std::string& titleTerm);
    // Marks what is new of that kind as seen.
    void SetCosmeticDisplay(GameServer::CosmeticType);

private:
    void OnFirstOpen() override;
    void OnTabSwitched(int tab);

    Ref<Text> m_titleBar;
    Ref<TabSystem> m_tabs;

    BOOST_DESCRIBE_CLASS(CustomizationScreen, (GameMenu), (), (), (m_titleBar, m_tabs))
};

// The tile of one celebration or trail, which opens its preview. The empty id is what everybody has from the start.
class CosmeticSelectItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& cosmeticId, GameServer::CosmeticType, const GameServer::CosmeticsFunctions&);
    void ButtonPressed();

    Ref<DynamicImage> icon;
    Ref<Text> nameText;
    Ref<SceneObject> activePanel;
    Ref<SceneObject> defaultPanel;
    Ref<SceneObject> lockedPanel;
    Ref<OverrideShader> overrideShader;

private:
    std::string m_cosmeticId;
    GameServer::CosmeticType m_cosmeticType{};

    BOOST_DESCRIBE_CLASS(CosmeticSelectItem, (Component),
                         (icon, nameText, activePanel, defaultPanel, lockedPanel, overrideShader, ButtonPressed), (),
                         ())
};

class CosmeticSelectPanel : public GameMenuWidget {
public:
    Ref<ItemPanel> cosmeticsItemPanel;
    GameServer::CosmeticType cosmeticType = GameServer::CosmeticType::HomeRunCelebrations;
    bool showOwnedOnly = false;

protected:
    virtual void Setup();

private:
    void OnOpen() override { Setup(); }
    void OnRefresh() override { Setup(); }

    BOOST_DESCRIBE_CLASS(CosmeticSelectPanel, (GameMenuWidget), (cosmeticsItemPanel, cosmeticType, showOwnedOnly), (),
                         ())
};
