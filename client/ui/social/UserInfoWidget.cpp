#include "client/ui/social/UserInfoWidget.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"

REGISTER_CLASS(UserInfoWidget);

void UserInfoWidget::OnOpen()
{
    m_playerNameText->SetText(EscapeMarkup(gamestate()->User().GetName()));
    NotYetBuilt("UserInfoWidget with PlayerNameWidget and the club");
}

void UserInfoWidget::OnClickPlayerName()
{
    NotYetBuilt("UserStatsScreen.Show");
}
