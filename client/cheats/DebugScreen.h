#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/controls/TextInput.h"

class ItemPanel;

namespace engine {
class Toggle;
}

// The developers' older menu, which the cheat window leads to: the catalogue of DebugButtonFunctions, rewards and
// offers, a match on any field, and what is known of the device.
class DebugScreen : public GameMenu<DebugScreen> {
public:
    using ButtonCallback = Callback<Ref<Button>, Ref<Text> /*label*/>;

    // Does nothing before the screen has been opened once, and brings it back if it has been closed since.
    static void ShowInputDialog(const std::string& title, const Callback<const std::string&>& onConfirmAction,
                                const std::string& initialValue = {}, InputContent = InputContent::Free);
    static void CloseInputDialog();
    // For an operation of the catalogue: it comes once, right after that operation, with its button.
    static void SetDebugButtonCallback(ButtonCallback callback) { s_debugButtonCallback = callback; }
    // A debug match against whoever is the opponent.
    static void PlayWorld(int worldIndex);
    static void Reload();

    void OnBotToggle();
    void CopyDeviceInfoToClipboard();
    void CopyGraphicsInfoToClipboard();

    static inline bool DebugMatchEndWin = true;
    static inline bool AdBonusCrate = false;

    // The player's cards, and the opponent's.
    std::vector<Ref<ItemPanel>> projectileContainers;
    Ref<ItemPanel> selectPannel, levelSelectPanel, crateButtons, specialOfferButtons, debugButtons;
    Ref<Toggle> botToggle;
    Ref<Text> deviceInfoText, graphicsInfoText, timeTravelInfoText;
    Ref<SceneObject> debugInputDialog;
    Ref<Text> debugInputDialogTitle;
    Ref<TextInput> debugInputDialogInputField;
    Ref<Button> debugInputDialogCofirmBtn, debugInputDialogCancelBtn;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnUpdate() override;
    void OnClose() override;

    void AddDebugButtons();
    void AddGacha();
    void AddSpecialOffers();
    void RefreshSpecialOffers();
    void PopulateLevelSelectPanel();
    void PopulateCardsContainer(int playerIndex);
    void RefreshCardsContainer(int playerIndex);
    void PopulateSelectPannel();
    void SwapCard(int playerIndex, int slot, const std::string& cardId);
    void ConfirmInput();

    static inline ButtonCallback s_debugButtonCallback;

    std::array<std::vector<std::string>, 2> m_loadouts;
    int m_lastSelectedPlayerIndex = 0;
    int m_lastSelectedProjectileIndex = 0;
    Event<const std::string&> m_onInputConfirmed;

    BOOST_DESCRIBE_CLASS(DebugScreen, (GameMenu),
                         (projectileContainers, selectPannel, levelSelectPanel, crateButtons, specialOfferButtons,
                          debugButtons, botToggle, deviceInfoText, graphicsInfoText, timeTravelInfoText,
                          debugInputDialog, debugInputDialogTitle, debugInputDialogInputField,
                          debugInputDialogCofirmBtn, debugInputDialogCancelBtn, CopyDeviceInfoToClipboard,
                          CopyGraphicsInfoToClipboard),
                         (), ())
};
