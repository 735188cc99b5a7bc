/*
 * Declares the popup in which the player picks a profile picture and a portrait frame, together
 * with the two kinds of row that fill its panels. A row keeps the text or key it offers, and a
 * press enters through its own OnPressed. The screen holds both lists of rows beside the text and
 * key that are current, so selection marks on the rows have to be kept in step with those two
 * strings.
 */
#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/math/Color.h"

class DynamicImage;
class ItemPanel;
class PipWidget;
class ProfilePicture;

namespace engine {
class Graphic;
}

namespace GameServer {
enum class ProfileType;
}

// One of the pictures on offer.
class ProfilePictureSelector : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The text is the one that the rules store.
    void Setup(const std::string& profileText);
    // Switches nothing but the highlight. A row knows nothing of its neighbours, so whoever
    // selects one has to clear the others.
    void SetSelected(bool isSelected) { m_selectedForeground->SetActive(isSelected); }
    void SetLocked(bool locked);
    void OnPressed();

    bool Offers(const std::string& profileText) const;
    // The answer is read from the active flag of the sign-in object, not from a field. That object
    // is display and state in one: hiding it for another reason changes what this returns.
    bool InvitesToSignIn() const { return m_signInToFacebook->IsActiveSelf(); }

private:
    Ref<ProfilePicture> m_picture;
    Ref<SceneObject> m_lockIcon;
    Ref<SceneObject> m_selectedForeground;
    Ref<SceneObject> m_signInToFacebook;

    std::string m_profileText;

    // Boost.Describe forms pointers to the members named here, so a renamed member must be renamed
    // in this list too or the class no longer compiles.
    BOOST_DESCRIBE_CLASS(ProfilePictureSelector, (Component), (OnPressed), (),
                         (m_picture, m_lockIcon, m_selectedForeground, m_signInToFacebook))
};

// One of the player's frames. The empty key stands for none.
class SelectAvatarFrameButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& visualKey);
    void SetSelected(bool selected);
    void ShowNew(bool isNew) { m_newLabel->SetActive(isNew); }
    void OnPressed();

    // A reference into the row: copy it if it has to outlast the row or its next Setup.
    const std::string& VisualKey() const { return m_visualKey; }

private:
    Ref<DynamicImage> m_portraitFrame;
    Ref<SceneObject> m_selectedCheck;
    Ref<SceneObject> m_noneSelected;
    Ref<SceneObject> m_newLabel;

    std::string m_visualKey;

    BOOST_DESCRIBE_CLASS(SelectAvatarFrameButton, (Component), (OnPressed), (),
                         (m_portraitFrame, m_selectedCheck, m_noneSelected, m_newLabel))
};

// Where the player chooses a picture and a frame, and goes on to a new name. Only Continue keeps the choice.
class ProfilePictureSelectScreen : public GamePopup<ProfilePictureSelectScreen> {
public:
    void SetProfilePicture(const std::string& profileText);
    void SetPortraitFrame(const std::string& visualKey);
    void SetProfilePictureAndExit();
    void OnEnterName();
    void OnOkButtonClicked() override {}

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void FillPictures();
    void FillFrames();
    void ShowAccountPicture();
    void ShowNameAndBadge();
    void LeadToName();

    Ref<ItemPanel> m_pictureItems;
    Ref<ItemPanel> m_portraitFrameItems;
    Ref<Text> m_nameText;
    Ref<PipWidget> m_newFramesBadge;
    Ref<Graphic> m_enterNameButton;
    Ref<Graphic> m_continueButton;
    Color m_mainColor;
    Color m_plainColor;

    std::vector<Ref<ProfilePictureSelector>> m_pictureRows;
    std::vector<Ref<SelectAvatarFrameButton>> m_frameRows;
    std::vector<std::string> m_newPortraits;
    std::string m_currentProfileText;
    std::string m_currentProfileFrameKey;

    BOOST_DESCRIBE_CLASS(ProfilePictureSelectScreen, (GamePopup), (SetProfilePictureAndExit, OnEnterName), (),
                         (m_pictureItems, m_portraitFrameItems, m_nameText, m_newFramesBadge, m_enterNameButton,
                          m_continueButton, m_mainColor, m_plainColor))
};
