/*
 * Declares the row that shows one open request for cards on the club's board.
 * ClubMessageBoardWidget makes the row from a template, finds this component on it and calls
 * SetContent with the request, the id of its member and itself. The row has two groups of the same
 * controls, and ShowRequest and ShowRequester work on the group that they are given. The board
 * makes its rows anew when donation data changes, so it does not tell a row about later changes.
 */
#pragma once

#include "client/rules/economy/DonationRequest.h"
#include "client/ui/social/chat/ChatRow.h"
#include "engine/data/Marks.h"

class ClubMessageBoardWidget;
class TestInventoryIcon;

namespace engine {
class Button;
class Slider;
class Text;
} // namespace engine

// A donation row as it looks for another member's request, or for the player's own.
class ClubDonationGroup : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<ClubDonationGroup>&);

    Ref<Text> memberNameText;
    Ref<Text> memberPositionText;
    Ref<Text> youHaveText;
    Ref<Text> cardReceivedAmountText;
    Ref<Slider> cardReceivedSlider;
    Ref<Text> timestampText;
    Ref<TestInventoryIcon> cardIcon;
    Ref<ProfilePicture> profilePicture;
    Ref<Graphic> headerBg;
    Ref<Button> donateButton;

    BOOST_DESCRIBE_CLASS(ClubDonationGroup, (Component),
                         (memberNameText, memberPositionText, youHaveText, cardReceivedAmountText, cardReceivedSlider,
                          timestampText, cardIcon, profilePicture, headerBg, donateButton),
                         (), ())
};

// A member's open request for cards: the template ChatDonation.
class ClubDonationMessageWidget : public ChatRow {
public:
    // The copies that one member gives.
    static int64_t GetDonationAmount(const GameServer::DonationRequest&);

    void SetContent(const std::string& requestTeamId, const GameServer::DonationRequest&, bool isUser,
                    Ref<ClubMessageBoardWidget> board);
    void DonateCard();

private:
    void ShowRequest(ClubDonationGroup&) const;
    void ShowRequester(ClubDonationGroup&, bool isUser) const;

    Color m_playerMessageHeaderColor;
    Color m_newMessageHeaderColor;
    Color m_normalMessageBgColor;
    Color m_playerMessageBgColor;
    Ref<ClubDonationGroup> m_leftSide;
    Ref<ClubDonationGroup> m_rightSide;

    std::string m_requestTeamId;
    // A copy of its own, since the board edits or removes requests in its data while rows still
    // show them; the rows that it then makes get the changed ones.
    GameServer::DonationRequest m_donationRequest;
    Ref<ClubMessageBoardWidget> m_parentWidget;

    // Each name here must be a real member, so renaming a field or DonateCard means changing this
    // list too.
    BOOST_DESCRIBE_CLASS(ClubDonationMessageWidget, (ChatRow), (DonateCard), (),
                         (m_playerMessageHeaderColor, m_newMessageHeaderColor, m_normalMessageBgColor,
                          m_playerMessageBgColor, m_leftSide, m_rightSide))
};
