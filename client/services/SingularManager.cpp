#include "client/services/SingularManager.h"

#include "client/backend_kit/Plugin.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "platform/attribution/Attribution.h"

using platform::Attribution;

REGISTER_CLASS(SingularManager);

namespace {

Ref<SingularManager> s_instance;

} // namespace

Ref<SingularManager> SingularManager::Instance()
{
    return s_instance;
}

void SingularManager::OnWake()
{
    // The copy that a reboot wakes is gone at the end of its frame.
    if (!s_instance)
        s_instance = this;
    Owner()->KeepAcrossScenes();
}

void SingularManager::Initialize(bool isDevBuild)
{
    Guard([&] {
        Attribution::Current().Start(isDevBuild ? devApiKey : apiKey, isDevBuild ? devApiSecret : apiSecret,
                                     Plugin::GetTeamId());
    });
    m_insantiated = true;
    SetGDPRStatus(m_gdprAccpted);

    if (!IAPManager::Instance())
        return Log::Error(
            "the IAP manager does not exist at the time singular is created. No purchase events will be regsitered");
    IAPManager::Instance()->AddListener(Owner());
}

void SingularManager::SetGDPRStatus(bool accepted)
{
    m_gdprAccpted = accepted;
    if (!m_insantiated)
        return;
    Guard([&] {
        Attribution& service = Attribution::Current();
        if (accepted) {
            if (service.IsAllTrackingStopped())
                service.ResumeAllTracking();
            service.TrackingOptIn();
        } else if (!service.IsAllTrackingStopped()) {
            service.StopAllTracking();
        }
        service.LimitDataSharing(!accepted);
    });
}

void SingularManager::OnPurchaseComplete(bool success, const JSONNode&)
{
    if (!success)
        return;
    Guard([] {
        Attribution::Current().InAppPurchase(IAPManager::Instance()->GetPurchaseEvent().purchasedProduct, false);
    });
}
