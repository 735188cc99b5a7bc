#pragma once

#include "client/common/Singleton.h"

namespace engine {
class Sprite;
class Texture;
} // namespace engine

namespace GameEvents {
struct PlatformLoginReadyEvent;
}

// The login to the social network, its link to the team, and what the player sends to friends. Every callback comes
// once, whatever the outcome: ask IsLoggedIn in it.
class FacebookManager : public PersistentSingleton<FacebookManager> {
public:
    void Initialize(Callback<> onComplete = {});

    static bool IsLoggedIn(bool checkPermissions = false);
    // Initialises first where that is needed.
    static void AttemptLogin(Callback<> onComplete);
    static void Login(Callback<> onComplete);
    // The same behind the loading screen, which has gone when `onEnded` comes.
    static void LoginBehindLoadingScreen(const Callback<>& onEnded);
    static void AttemptLogout(const Callback<>& onComplete = {});
    // Links the account to the team and fetches its picture. While logged out it takes the link away.
    static void AuthCallback();
    // Empty while logged out.
    static std::string GetCurrentAccessToken();

    // Sprites, because the default avatar is vector art. Empty while there is none.
    static Ref<Sprite> GetProfilePic() { return Instance() ? Instance()->m_profilePic : nullptr; }
    static Ref<Sprite> GetOpponentPic() { return Instance() ? Instance()->m_opponentPic : nullptr; }
    static void SetOpponentSprite(Ref<Sprite>);
    static void ClearOpponentSprite() { SetOpponentSprite(nullptr); }

    static void FacebookShare();
    static void FacebookInvite(Callback<> onComplete = {});
    static void FacebookSendGift(Callback<> onComplete = {});
    static void FacebookSendIndividualGift(std::vector<std::string> recipients, Callback<> onComplete = {});

    // Writes their names to the log.
    static void GetFriendsPlayingThisGame();
    // Answers with the network's JSON, or with an empty text.
    static void GetFriendsList(Callback<const std::string&>);

private:
    void OnAwake() override;
    void OnBootComplete();
    void OnPlatformLoginReady(const GameEvents::PlatformLoginReadyEvent&);
    void InitCallback();
    void Activate();
    static void OnProfilePicture(Ref<Texture>);

    Ref<Sprite> m_profilePic;
    Ref<Sprite> m_opponentPic;
    bool m_gdprAccepted = false;

    BOOST_DESCRIBE_CLASS(FacebookManager, (PersistentSingleton<FacebookManager>), (), (), ())
};
