#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "engine/core/Component.h"

class BallTrailEffectPurchaseScreen : public Component {
public:
    static void Show(GameServer::CosmeticType, const std::string& /*productId*/, int /*optionIndex*/)
    {
        NotYetBuilt("BallTrailEffectPurchaseScreen.Show");
    }
    void UnloadAndOpen(GameServer::CosmeticType, const std::string& /*productId*/, int /*optionIndex*/)
    {
        NotYetBuilt("BallTrailEffectPurchaseScreen.UnloadAndOpen");
    }
};
