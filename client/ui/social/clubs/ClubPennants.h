#pragma once

#include "client/rules/core/state/ClubAttribute.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;

// What a club wins by finishing a week high in its league: the template PennantBadge.
class PennantClubBadge : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(int league, int rank, const std::string& seasonKey);
    void Setup(const GameServer::PennantData&);
    // Hidden for a club that has none.
    void ShowLatest(const GameServer::ClubAttribute&);
    // Only one that was won has something to tell.
    void InspectPennant();

private:
    Ref<DynamicImage> m_pennantBadge;
    Ref<Graphic> m_pennantRank;
    Ref<Graphic> m_pennantBackground;

    std::optional<GameServer::PennantData> m_pennantData;

    BOOST_DESCRIBE_CLASS(PennantClubBadge, (Component), (InspectPennant), (),
                         (m_pennantBadge, m_pennantRank, m_pennantBackground))
};

// When and how a pennant was won. A tap anywhere closes it.
class ClubPennantInfoScreen : public GameMenu<ClubPennantInfoScreen> {
public:
    static void Show(const GameServer::PennantData&);

private:
    void Setup(const GameServer::PennantData&);

    Ref<PennantClubBadge> m_pennantBadge;
    Ref<Text> m_grantedAtText;
    Ref<Text> m_rankAtText;
    Ref<Text> m_divisionText;
    Ref<Text> m_seasonText;

    BOOST_DESCRIBE_CLASS(ClubPennantInfoScreen, (GameMenu), (), (),
                         (m_pennantBadge, m_grantedAtText, m_rankAtText, m_divisionText, m_seasonText))
};
