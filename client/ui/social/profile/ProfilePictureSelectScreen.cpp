/*
 * Lets the player choose a picture and a portrait frame from two lists. Opening the screen fills
 * both from the game state and scrolls to the current choices. A tapped row reports to the screen
 * through Instance(), which stores the choice and marks the rows anew. The choice is held in
 * m_currentProfileText and m_currentProfileFrameKey until SetProfilePictureAndExit writes both to
 * the game state, and the next opening reads them from there again.
 */
#include "client/ui/social/profile/ProfilePictureSelectScreen.h"

#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/social/profile/ChangeNameScreen.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/SocialsPopupScreen.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

using namespace GameServer;

REGISTER_CLASS(ProfilePictureSelector);
REGISTER_CLASS(SelectAvatarFrameButton);
REGISTER_CLASS(ProfilePictureSelectScreen);

namespace {

// One row of the picture list. The two rows that are not cards leave all but the text at its
// default, and so are unlocked.
struct Offer {
    bool isLocked = false;
    CardRarities rarity{};
    CardFieldPosition position{};
    std::string profileText;
};

std::vector<Offer> OfferedPictures(const CardFunctions& cards)
{
    std::vector<Offer> offers;
    for (const std::string& id : Tuning::cards()->GetAllCards()) {
        const CardRarities rarity = cards.GetCardRarity(id);
        // Cards of the lowest rarities, up to ROOKIE, are open to everybody. A rarer one has to be
        // found first.
        const bool isLocked = rarity > CardRarities::ROOKIE && !cards.IsCardFound(id);
        offers.push_back({isLocked, rarity, cards.GetCardFieldPosition(id), id});
    }
    // False sorts before true, so a found card of a high rarity still comes before a locked one of
    // a lower rarity. Cards equal in all three keep the order of GetAllCards.
    std::ranges::stable_sort(offers, {},
                             [](const Offer& offer) { return std::tie(offer.isLocked, offer.rarity, offer.position); });
    // Added after the sort to stay on top. ShowAccountPicture relies on the account's row being
    // the very first.
    offers.insert(offers.begin(), {{.profileText = "Facebook"}, {.profileText = "none"}});
    return offers;
}

// With no row chosen the list stays where it is.
template<class Row, class IsChosen>
void ScrollToChosen(ItemPanel& list, const std::vector<Ref<Row>>& rows, IsChosen isChosen)
{
    const auto chosen = std::ranges::find_if(rows, isChosen);
    if (chosen == rows.end())
        return;
    const Ref<ScrollView> view = list.GetComponent<ScrollView>();
    view->content->SetAnchoredPosition(view->PositionToCenter(*(*chosen)->template GetComponent<RectTransform>()));
}

} // namespace

void ProfilePictureSelector::Setup(const std::string& profileText)
{
    m_profileText = profileText;
    const ProfileType type = UserFunctions::ParseProfilePicture(profileText).first;
    m_picture->Setup(type, profileText, "");
    // The invitation shows just on the account's row, and just while nobody is signed in.
    m_signInToFacebook->SetActive(type == ProfileType::Facebook && !FacebookManager::IsLoggedIn());
}

// A card is matched by its exact id. For the other types the type alone decides, so the text in
// the record may differ from the one this row was set up with.
bool ProfilePictureSelector::Offers(const std::string& profileText) const
{
    const ProfileType type = UserFunctions::ParseProfilePicture(profileText).first;
    return type == ProfileType::PlayerPicture ? profileText == m_profileText
                                              : type == UserFunctions::ParseProfilePicture(m_profileText).first;
}

void ProfilePictureSelector::SetLocked(bool locked)
{
    m_lockIcon->SetActive(locked);
    GetComponent<Button>()->SetInteractable(!locked);
}

void ProfilePictureSelector::OnPressed()
{
    const bool isOfAccount = UserFunctions::ParseProfilePicture(m_profileText).first == ProfileType::Facebook;
    // A signed-out tap leads to the sign-in and leaves the choice as it was. ShowAccountPicture
    // makes the choice later, once the sign-in has worked.
    if (isOfAccount && !FacebookManager::IsLoggedIn())
        return SocialsPopupScreen::Show(SocialsPopupScreen::TabScreen::Friends);
    ProfilePictureSelectScreen::Instance()->SetProfilePicture(m_profileText);
}

void SelectAvatarFrameButton::Setup(const std::string& visualKey)
{
    m_visualKey = visualKey;
    // The empty key stands for wearing no frame, and its row shows a sign of its own instead of a
    // sprite.
    m_noneSelected->SetActive(visualKey.empty());
    m_portraitFrame->Owner()->SetActive(!visualKey.empty());
    if (!visualKey.empty())
        m_portraitFrame->SetSpriteName(Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(visualKey));
}

void SelectAvatarFrameButton::SetSelected(bool selected)
{
    m_selectedCheck->SetActive(selected);
    // The chosen frame cannot be tapped again. Choosing another one makes this row tappable once
    // more.
    GetComponent<Button>()->SetInteractable(!selected);
}

void SelectAvatarFrameButton::OnPressed()
{
    ShowNew(false);
    ProfilePictureSelectScreen::Instance()->SetPortraitFrame(m_visualKey);
}

void ProfilePictureSelectScreen::OnOpen()
{
    GamePopup::OnOpen();
    FillPictures();
    FillFrames();
    // Comes after FillFrames, which sets the m_newPortraits that the badge counts.
    ShowNameAndBadge();

    // Scrolling reads the rects of rows that were only just created, so the canvases are brought
    // up to date between filling and scrolling.
    Canvas::UpdateAll();
    ScrollToChosen(*m_pictureItems, m_pictureRows, [&](auto row) { return row->Offers(m_currentProfileText); });
    ScrollToChosen(*m_portraitFrameItems, m_frameRows,
                   [&](auto row) { return row->VisualKey() == m_currentProfileFrameKey; });
}

void ProfilePictureSelectScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    // Takes the first picture row, so FillPictures must have run before any refresh.
    ShowAccountPicture();
    ShowNameAndBadge();
}

void ProfilePictureSelectScreen::OnClose()
{
    GamePopup::OnClose();
    // The callout from LeadToName is a screen of its own and would otherwise outlast this one.
    CalloutScreen::Hide();
}

void ProfilePictureSelectScreen::FillPictures()
{
    m_pictureRows.clear();
    m_pictureItems->Populate(OfferedPictures(gamestate()->Cards()), [&](const Offer& offer, Ref<SceneObject> item) {
        const Ref<ProfilePictureSelector> row = item->GetComponent<ProfilePictureSelector>();
        row->Setup(offer.profileText);
        row->SetLocked(offer.isLocked);
        m_pictureRows.push_back(row);
    });
    // The rows must all be in m_pictureRows by now, because this is also what marks the chosen
    // one.
    SetProfilePicture(gamestate()->User().GetProfilePicture().second);
}

void ProfilePictureSelectScreen::FillFrames()
{
    // Kept before the command below reports them as viewed, so that rows and badge can still show
    // them as new during this visit.
    m_newPortraits = gamestate()->User().GetNewPortraits();
    if (!m_newPortraits.empty())
        gamestate()->ExecuteCommand(CommandApi::UserCommands::SetViewedNewProfilePortraits{});
    m_currentProfileFrameKey = gamestate()->User().GetProfilePortrait();

    std::vector<std::string> keys = gamestate()->User().GetOwnedPortraits();
    // Puts the row for no frame first, also for a player who owns none.
    keys.insert(keys.begin(), "");
    m_frameRows.clear();
    m_portraitFrameItems->Populate(keys, [&](const std::string& key, Ref<SceneObject> item) {
        const Ref<SelectAvatarFrameButton> row = item->GetComponent<SelectAvatarFrameButton>();
        row->Setup(key);
        row->ShowNew(std::ranges::count(m_newPortraits, key) > 0);
        row->SetSelected(key == m_currentProfileFrameKey);
        m_frameRows.push_back(row);
    });
}

void ProfilePictureSelectScreen::ShowNameAndBadge()
{
    m_nameText->SetText(PlainText(gamestate()->User().GetName()));
    m_newFramesBadge->Setup(std::ssize(m_newPortraits));
    LeadToName();
}

// Until the team has a name of its own, that comes before any picture.
void ProfilePictureSelectScreen::LeadToName()
{
    const bool isNameDue = !gamestate()->User().HasChangedName();
    m_enterNameButton->SetColor(isNameDue ? m_mainColor : m_plainColor);
    m_continueButton->SetColor(isNameDue ? m_plainColor : m_mainColor);
    if (CalloutManager::ChangedNameCheck())
        CalloutScreen::ShowHighlight(m_enterNameButton->GetRectTransform(), 0, CalloutScreen::kTapToDismiss);
}

// The player may come back signed in, and signing in has made the account's picture the team's.
void ProfilePictureSelectScreen::ShowAccountPicture()
{
    // There is always a first row once the list is filled, as the two entries that are not cards
    // do not depend on the card list.
    const Ref<ProfilePictureSelector> row = m_pictureRows.front();
    // Has to be read before Setup, which overwrites it with the present state.
    const bool wasSignedOut = row->InvitesToSignIn();
    row->Setup("Facebook");
    // Only the step from signed out to signed in changes the choice. On any other refresh a card
    // that was tapped but not yet saved stays chosen.
    if (wasSignedOut && !row->InvitesToSignIn())
        SetProfilePicture("Facebook");
}

void ProfilePictureSelectScreen::SetProfilePicture(const std::string& profileText)
{
    m_currentProfileText = profileText;
    // Goes through all rows, so the mark leaves the old choice in the same pass that sets the new
    // one.
    for (const Ref<ProfilePictureSelector> row : m_pictureRows)
        row->SetSelected(row->Offers(profileText));
}

void ProfilePictureSelectScreen::SetPortraitFrame(const std::string& visualKey)
{
    m_currentProfileFrameKey = visualKey;
    // A frame that has been tapped no longer counts as new, and the badge has the lower number
    // when ShowNameAndBadge next runs. For a key that is not in the list this does nothing.
    std::erase(m_newPortraits, visualKey);
    for (const Ref<SelectAvatarFrameButton> row : m_frameRows)
        row->SetSelected(row->VisualKey() == visualKey);
}

// Sends both choices, also one that has not changed, and then closes the screen.
void ProfilePictureSelectScreen::SetProfilePictureAndExit()
{
    gamestate()->ExecuteCommand(CommandApi::UserCommands::SetProfilePicture{.profilePicture = m_currentProfileText});
    gamestate()->ExecuteCommand(
        CommandApi::UserCommands::SetProfilePortrait{.profilePortrait = m_currentProfileFrameKey});
    Close();
}

// Nothing is saved at this point. The name screen is given SetProfilePictureAndExit as its
// callback, and the choices stay pending on this screen until that runs.
void ProfilePictureSelectScreen::OnEnterName()
{
    // Whoever has tapped a picture before means both.
    ChangeNameScreen::Show({this, &ProfilePictureSelectScreen::SetProfilePictureAndExit});
}
