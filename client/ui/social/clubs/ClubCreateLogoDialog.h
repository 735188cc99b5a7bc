#pragma once

#include "client/rules/core/state/ClubEmblem.h"
#include "client/ui/social/clubs/ClubFormParts.h"

class ClubLogoWidget;

enum class ClubEmblemOutlineColorOption { White, MatchForeground, MatchBackground, Count };

// One choice in a list of the designer. Beside it stands what shows the choice: a picture, a colour or an emblem.
class SelectLogoButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(int index, const Callback<>& onClick);
    void SetSelected(bool);
    void OnClick() { m_onClickCB(); }

private:
    Ref<SceneObject> m_selectedHighlight;

    Callback<> m_onClickCB;

    BOOST_DESCRIBE_CLASS(SelectLogoButton, (Component), (OnClick), (), (m_selectedHighlight))
};

// Composes an emblem. The three choices of outline are its previews.
class ClubCreateLogoDialog : public ClubDialog {
public:
    using OnAcceptImage = Callback<const GameServer::ClubEmblem&>;

    // The outline stays as it was last chosen here. An unknown id throws before anything shows.
    void Show(const GameServer::ClubEmblem&, const OnAcceptImage&);
    void OnAcceptLogo();

private:
    using Field = std::string GameServer::ClubEmblem::*;

    // The values that one text of the emblem can take, in the order of their buttons.
    struct Choices {
        Ref<ItemPanel> panel;
        Field field;
        std::vector<std::string> values;
    };

    void FillLists();
    void FillOutlines();
    void CenterOnChoice(const Choices&) const;
    void ShowChoices() const;
    GameServer::ClubEmblem WithOutline(ClubEmblemOutlineColorOption) const;

    Ref<ItemPanel> m_foregroundItemPanel;
    Ref<ItemPanel> m_backgroundItemPanel;
    Ref<ItemPanel> m_foregroundColorsItemPanel;
    Ref<ItemPanel> m_backgroundColorsItemPanel;
    Ref<ItemPanel> m_outlineColorsItemPanel;

    std::vector<Choices> m_lists;
    GameServer::ClubEmblem m_emblem;
    ClubEmblemOutlineColorOption m_selectedOutlineOption = ClubEmblemOutlineColorOption::White;
    OnAcceptImage m_onAcceptCallback;

    BOOST_DESCRIBE_CLASS(ClubCreateLogoDialog, (ClubDialog), (OnAcceptLogo), (),
                         (m_foregroundItemPanel, m_backgroundItemPanel, m_foregroundColorsItemPanel,
                          m_backgroundColorsItemPanel, m_outlineColorsItemPanel))
};
