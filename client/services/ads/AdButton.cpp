#include "client/services/ads/AdButton.h"

#include "client/common/Localization.h"
#include "client/services/ads/AdManager.h"
#include "client/ui/framework/LoadingAnimation.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AdButton);

void AdButton::MarkFields(Marks<AdButton>& marks)
{
    marks[&AdButton::available].EmptyByDefault();
    marks[&AdButton::unavailable].EmptyByDefault();
    marks[&AdButton::loading].EmptyByDefault();
}

void AdButton::OnUpdate()
{
    const Ref<AdManager> ads = AdManager::Instance();
    const bool isAvailable = IgnoreAds || (ads && ads->IsAdAvailable());
    if (Interactable || !isAvailable)
        GetComponent<Button>()->SetInteractable(isAvailable);
    if (available)
        available->SetActive(isAvailable);
    if (unavailable)
        unavailable->SetActive(!isAvailable);
    if (loading && !isAvailable)
        loading->SetMessage(Localization::Get("AD_LOADING_TEXT"));
}
