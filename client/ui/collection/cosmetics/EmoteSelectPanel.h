#pragma once

#include "client/ui/framework/GameMenuWidget.h"

class EmoteDisplay;
class ItemPanel;

namespace engine {
class Text;
}

// The marks on the tile of an emote that the player owns.
class SelectedEmoteItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void ShowActive(bool doShow);
    void ShowNew(bool isNew) { newLabel->SetActive(isNew); }

    Ref<SceneObject> checkmark;
    Ref<SceneObject> activeLabel;
    Ref<SceneObject> newLabel;
    Ref<Text> nameText;

private:
    BOOST_DESCRIBE_CLASS(SelectedEmoteItem, (Component), (checkmark, activeLabel, newLabel, nameText), (), ())
};

// The emotes of the match's wheel, and all that the player owns. A tap on one of those and then on a slot puts it
// there.
class EmoteSelectPanel : public GameMenuWidget {
public:
    void CancelSwapPressed() { RefreshSwap(); }

    Ref<ItemPanel> currentEmotesPanel;
    Ref<ItemPanel> ownedEmotesPanel;
    Ref<SceneObject> swapEmotePanel;
    Ref<EmoteDisplay> emoteToSwap;
    Ref<Text> swapNameText;
    Ref<Text> swapDescriptionText;

private:
    void OnOpen() override { Setup(); }
    void OnRefresh() override { RefreshSwap(); }
    void OnEnable() override { StartRoutine(SetViewedNewEmotes()); }

    void Setup();
    void RefreshSwap();
    Routine SetViewedNewEmotes();
    void PopulateActiveEmotes();
    void PopulateOwnedEmotes();
    void OwnedEmoteButtonPressed(const std::string& emoteId, SelectedEmoteItem&);
    void ShowSwapPopup(const std::string& emoteId);
    Routine ActiveEmotePressed(int slot, Ref<EmoteDisplay>);
    Routine FlyTo(Ref<RectTransform> slot);
    void SetActiveEmote(int index, const std::string& emoteId);

    // Empty while none is chosen.
    std::string m_emoteToSwapId;
    bool m_isSwappingEmoteAnimation = false;
    // By slot.
    std::vector<std::string> m_activeEmotes;
    std::vector<std::string> m_newEmotes;

    BOOST_DESCRIBE_CLASS(EmoteSelectPanel, (GameMenuWidget),
                         (currentEmotesPanel, ownedEmotesPanel, swapEmotePanel, emoteToSwap, swapNameText,
                          swapDescriptionText, CancelSwapPressed),
                         (), ())
};
