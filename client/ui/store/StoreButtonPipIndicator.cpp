#include "client/ui/store/StoreButtonPipIndicator.h"

#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/slots/FreeCrateUI.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(StoreButtonPipIndicator);

void StoreButtonPipIndicator::OnUpdate()
{
    if (!IsServerReady() || !TakeTurnToCheck())
        return;
    const int freeItems = gamestate()->Store().IsFreeItemOfferAvailable() ? 1 : 0;
    m_pipWidget->Setup(FreeCrateIndicator::GetPipCount() + freeItems);
    CrateAddCheck(GameServer::CrateFunctions::kFree);
}
