#pragma once

#include "client/common/EventManager.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/rules/core/BoostType.h"
#include "client/ui/framework/GameMenu.h"

class OverrideShader;

// A boost's icon in the frame of its role: the template BoostIcon.
class BoostWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<BoostWidget>&);

    // Of none it is grey, and a negative amount is not shown. An unknown id throws a LookupError.
    void Setup(const BoostData&, int64_t amount, const Callback<>& onPressedCallback = {});
    void Setup(const std::string& id, int64_t amount, const Callback<>& onPressedCallback = {});
    void OnPressed() { m_onPressedCallback(); }

private:
    Ref<Image> m_boosterIcon;
    Ref<Image> m_boosterBoarder;
    Ref<Text> m_boosterAmountText;
    Ref<Text> m_boosterNameText;
    Ref<OverrideShader> m_grayscaleShader;

    Callback<> m_onPressedCallback;

    BOOST_DESCRIBE_CLASS(BoostWidget, (Component), (OnPressed), (),
                         (m_boosterIcon, m_boosterBoarder, m_boosterAmountText, m_boosterNameText, m_grayscaleShader))
};

// A boost among rewards.
class BoostDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::string& boostKey, int64_t amount, const Callback<>& onBoostPressed = {});
    void SetData(const BoostData&, int64_t amount, const Callback<>& onBoostPressed = {});

private:
    Ref<Text> m_boostNameText;
    Ref<BoostWidget> m_boostWidget;

    BOOST_DESCRIBE_CLASS(BoostDisplayWidget, (Component), (), (), (m_boostNameText, m_boostWidget))
};

// A boost that can be picked for a match, or bought when the player has none.
class BoostSelectWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct BoostSelectedEvent : EventManager::BaseEvent {
        BoostSelectedEvent(std::string boostID, GameServer::BoostType type)
            : BoostID(std::move(boostID))
            , Type(type)
        {}

        std::string BoostID;
        GameServer::BoostType Type;
    };

    // For a confirmation it only shows the boost.
    void Setup(const std::string& id, bool forConfirmation);
    void Refresh() { Setup(std::string(m_boostId), m_forConfirmation); }
    bool IsSelected() const { return m_selectedHighlight->IsActiveSelf(); }

    void OnBoosterPressed();
    void OnPurchaseButtonPressed();
    void OnInfoButtonPressed();

private:
    void OnEnable() override;
    void OnDisable() override;

    void OnBoostSelected(const BoostSelectedEvent&);

    Ref<BoostWidget> m_boosterWidget;
    Ref<Text> m_boosternNameText;
    Ref<SceneObject> m_boostPurchaseIcon;
    Ref<SceneObject> m_selectedHighlight;

    std::string m_boostId;
    GameServer::BoostType m_type = GameServer::BoostType::Offensive;
    int64_t m_boostsAvailable = 0;
    bool m_forConfirmation = false;

    BOOST_DESCRIBE_CLASS(BoostSelectWidget, (Component),
                         (OnBoosterPressed, OnPurchaseButtonPressed, OnInfoButtonPressed), (),
                         (m_boosterWidget, m_boosternNameText, m_boostPurchaseIcon, m_selectedHighlight))
};

class BoostPreviewPopupDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const BoostData&);

private:
    Ref<Transform> m_dialogPanel;
    Ref<Text> m_titleText;
    Ref<BoostWidget> m_boostWidget;
    Ref<Text> m_descriptionText;

    BOOST_DESCRIBE_CLASS(BoostPreviewPopupDialog, (Component), (), (),
                         (m_dialogPanel, m_titleText, m_boostWidget, m_descriptionText))
};

// What a boost does.
class BoostPreviewPopupScreen : public GamePopup<BoostPreviewPopupScreen> {
public:
    static void Show(const std::string& boostID);
    static void Show(const BoostData&);
    void OnCloseButtonClicked() override { OnBackPressed(); }
    void OnOkButtonClicked() override {}

private:
    Ref<BoostPreviewPopupDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(BoostPreviewPopupScreen, (GamePopup), (), (), (m_dialog))
};
