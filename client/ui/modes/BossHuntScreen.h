#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/OpsTuningType.h"

// The front of the boss hunt.
class BossHuntScreen {
public:
    static void Show() { NotYetBuilt("BossHuntScreen.Show"); }
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType)
    {
        NotYetBuilt("BossHuntScreen.Show");
    }
};

// Explains the hunt, and lets a newcomer choose its difficulty.
class BossHuntRulesPopupScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType,
                     bool /*isFirstEnteringMode*/)
    {
        NotYetBuilt("BossHuntRulesPopupScreen.Show");
    }
};

// The front of the club's hunt.
class ClanBossHuntScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType)
    {
        NotYetBuilt("ClanBossHuntScreen.Show");
    }
};

// Explains the club's hunt.
class ClanBossHuntRulesPopupScreen {
public:
    static void Show(const std::string& /*eventKey*/, const std::string& /*eventId*/, GameServer::OpsTuningType,
                     bool /*isFirstEnteringMode*/)
    {
        NotYetBuilt("ClanBossHuntRulesPopupScreen.Show");
    }
};
