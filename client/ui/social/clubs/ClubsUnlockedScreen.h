#pragma once

#include "client/ui/framework/Announcement.h"

// The clubs are open to the player.
class ClubsUnlockedScreen : public Announcement<ClubsUnlockedScreen> {
public:
    static void Show();

private:
    Ref<Text> m_headerTitle;
    Ref<Text> m_joinOfferText;

    BOOST_DESCRIBE_CLASS(ClubsUnlockedScreen, (Announcement), (), (), (m_headerTitle, m_joinOfferText))
};
