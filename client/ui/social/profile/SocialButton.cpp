/*
 * Feeds two social entries of the hub: a button with a badge, and a thumbnail that advertises an
 * event. The button listens to inbox data while it is enabled and counts its badge afresh at each
 * update. The thumbnail copies sprite, texts and link from the event when asked to update, and a
 * later press opens the link it copied.
 */
#include "client/ui/social/profile/SocialButton.h"

#include "client/common/Localization.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/social/profile/SocialsPopupScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(SocialButton);
REGISTER_CLASS(SocialEventThumbnailMiniDisplay);

void SocialButton::OnClick()
{
    SocialsPopupScreen::Show();
}

// The hub exists only after a boot, so the cache is ready.
void SocialButton::OnEnable()
{
    QSDKLocalCache::Listen<InboxStateData>({this, &SocialButton::OnInboxUpdate});
    // Asked for after Listen, so that the answer finds this button registered.
    QSDKLocalCache::UpdateData<InboxStateData>(true);
}

void SocialButton::OnDisable()
{
    QSDKLocalCache::Release<InboxStateData>({this, &SocialButton::OnInboxUpdate});
}

void SocialButton::OnInboxUpdate(const std::shared_ptr<InboxStateData>&)
{
    const auto news = QSDKManager::GetGlobalMessages(false);
    // Absent news counts as 0, so two waiting rewards still give a badge of 2.
    m_pip->Setup((news ? std::ssize(*news) : 0) + gamestate()->Social().GetAppRequestRewardCount());
}

bool SocialEventThumbnailMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const auto* event = gamestate->Social().GetSocialEventMiniDisplayData();
    // Leaves before a field is touched, so the former texts and link stay as they were.
    if (!event || !event->Enabled)
        return false;
    m_sprite->SetSpriteName(event->Sprite);
    m_title->SetText(Translations::Find(event->TitleKey).value_or(""));
    m_message->SetText(Translations::Find(event->MessageKey).value_or(""));
    m_footer->SetText(Translations::Find(event->FooterKey).value_or(""));
    m_link = event->LinkURL;
    return true;
}

void SocialEventThumbnailMiniDisplay::OnPressed()
{
    Application::OpenAddress(m_link);
}
