#include "client/services/links/OutsideLinks.h"

#include "client/common/BuildConfig.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"

REGISTER_CLASS(OpenHyperlinks);
REGISTER_CLASS(SurveyButton);

void OpenHyperlinks::OnPointerClick(const PointerEvent& event)
{
    if (const std::optional<std::string> address = GetComponent<Text>()->LinkAt(event.position))
        Application::OpenAddress(*address);
}

void SurveyButton::OnClick()
{
    Application::OpenAddress(BuildConfig::SurveyURL() + Device::UniqueId());
}
