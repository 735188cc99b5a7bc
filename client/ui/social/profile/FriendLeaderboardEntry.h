#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"

class CurrencyText;
class DynamicScrollView;
class LeaderboardClubInfoWidget;
class PlayerNameWidget;
class ProfilePicture;

namespace engine {
class Button;
class Graphic;
class Image;
class Text;
} // namespace engine

namespace GameServer {
struct MatchmakeTeamData;
}

// A row of the friends list: a friend, the player, or a placeholder that shows what connecting would bring.
class FriendLeaderboardEntry : public GameMenuWidget {
public:
    // Until the player has signed in, the list shows placeholders. Otherwise it is hidden, and the answer is whether
    // the friends that are held are up to date.
    static void Refresh(DynamicScrollView&, const Callback<bool>& onAnswer);
    // Shows the friends that are held and the player, by their trophies. Hides the list and is false when none are
    // held.
    static bool ListFriends(DynamicScrollView&);

    void SetData(const GameServer::MatchmakeTeamData& friendData, bool isUser);
    void SetDummyData(const UIVisualTuning::FriendsListVisualTuning::DummyFriend&);
    void UpdateButtonDisplay();

    void OnTapUser();
    void OnSendGift();
    void OnClaimGift();

private:
    void OnOpen() override { UpdateButtonDisplay(); }
    void OnRefresh() override { UpdateButtonDisplay(); }

    void Paint();
    void ShowButtons(bool isNew, bool hasGift, bool canSend);

    Ref<PlayerNameWidget> m_nameText;
    Ref<Text> m_trophyText;
    Ref<CurrencyText> m_newFriendReward;
    Ref<CurrencyText> m_receivedReward;
    Ref<CurrencyText> m_sendGiftText;
    Ref<ProfilePicture> m_profilePicture;
    Ref<Image> m_dummyPlayerImage;
    Ref<Graphic> m_entryBg;
    Ref<Graphic> m_trophyBg;
    Ref<Button> m_sendGiftButton;
    Ref<Button> m_receiveGiftButton;
    Ref<Button> m_newFriendDisplay;
    Ref<LeaderboardClubInfoWidget> m_clubLogoInfo;

    // All three are empty for a placeholder.
    std::string m_networkId;
    std::string m_networkIdHashed;
    std::string m_teamId;
    std::string m_activeGiftRewardKey;
    bool m_isUser = false;
    bool m_claimingGift = false;

    BOOST_DESCRIBE_CLASS(FriendLeaderboardEntry, (GameMenuWidget), (OnTapUser, OnSendGift, OnClaimGift), (),
                         (m_nameText, m_trophyText, m_newFriendReward, m_receivedReward, m_sendGiftText,
                          m_profilePicture, m_dummyPlayerImage, m_entryBg, m_trophyBg, m_sendGiftButton,
                          m_receiveGiftButton, m_newFriendDisplay, m_clubLogoInfo))
};
