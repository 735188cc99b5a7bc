#include "client/ui/progression/quests/DailyQuestButton.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DailyQuestButton);

void DailyQuestButton::OnClick()
{
    NotYetBuilt("DailyQuestButton with DailyQuestScreen");
}
