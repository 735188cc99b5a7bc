#include "client/match/presentation/hud/MatchOptionsMenu.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(MatchOptionsMenu);

void MatchOptionsMenu::Open(OnForfeitDelegate onForfeitConfirmed)
{
    NotYetBuilt("MatchOptionsMenu.Open");
    m_onForfeitConfirmed = onForfeitConfirmed;
}

void MatchOptionsMenu::Close()
{
    NotYetBuilt("MatchOptionsMenu.Close");
    m_onForfeitConfirmed = nullptr;
}

void MatchOptionsMenu::OnForfeitButtonPressed()
{
    NotYetBuilt("MatchOptionsMenu.OnForfeitButtonPressed");
    std::exchange(m_onForfeitConfirmed, nullptr)(true);
}
