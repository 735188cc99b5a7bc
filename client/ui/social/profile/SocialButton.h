#pragma once

#include "client/ui/framework/MiniDisplayBase.h"

class DynamicImage;
class PipWidget;

namespace engine {
class Text;
}

namespace GameServer {
struct InboxStateData;
}

// The hub's way to the SocialsPopupScreen. Its badge counts unread news and the rewards that friends have sent.
class SocialButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void OnClick();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnInboxUpdate(const std::shared_ptr<GameServer::InboxStateData>&);

    Ref<PipWidget> m_pip;

    BOOST_DESCRIBE_CLASS(SocialButton, (Component), (OnClick), (), (m_pip))
};

// Advertises the tuning's social event among the hub's rotating thumbnails.
class SocialEventThumbnailMiniDisplay : public MiniDisplayBase {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    Ref<DynamicImage> m_sprite;
    Ref<Text> m_title;
    Ref<Text> m_message;
    Ref<Text> m_footer;

    std::string m_link;

    BOOST_DESCRIBE_CLASS(SocialEventThumbnailMiniDisplay, (MiniDisplayBase), (OnPressed), (),
                         (m_sprite, m_title, m_message, m_footer))
};
