#pragma once

#include "client/common/Singleton.h"

// The game service of the other mobile platform. On this one nobody is ever signed in to it.
class GameCenterManager : public PersistentSingleton<GameCenterManager> {
public:
    void SignIn(const Callback<bool /*success*/, bool /*isSignedIn*/>& callback) const { callback(true, false); }
    static bool IsUserLoggedIn() { return false; }
    static std::string GetUserName() { return {}; }
    static std::string GetUserID() { return {}; }
    static std::string GetAuthToken() { return {}; }

private:
    BOOST_DESCRIBE_CLASS(GameCenterManager, (PersistentSingleton<GameCenterManager>), (), (), ())
};
