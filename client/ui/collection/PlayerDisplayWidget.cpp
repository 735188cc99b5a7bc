#include "client/ui/collection/PlayerDisplayWidget.h"

#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PlayerDisplayWidget);

void PlayerDisplayWidget::MarkFields(Marks<PlayerDisplayWidget>& marks)
{
    marks[&PlayerDisplayWidget::profilePicture].EmptyByDefault();
}

void PlayerDisplayWidget::Setup()
{
    if (!isLocalPlayer || !profilePicture)
        return;
    const GameServer::UserFunctions user = gamestate()->User();
    const auto [kind, name] = user.GetProfilePicture();
    profilePicture->Setup(kind, name, user.GetProfilePortrait());
}
