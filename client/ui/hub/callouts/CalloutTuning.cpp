#include "client/ui/hub/callouts/CalloutTuning.h"

#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(CalloutTuning);

std::string CalloutTuning::SerializableCallout::description() const
{
    return Translations::Text(descriptionKey);
}

void CalloutTuning::OnLoaded()
{
    ById.Clear();
    for (const SerializableCallout& callout : Callouts)
        ById.Add(callout.id, callout);
}

int CalloutTuning::GetRequiredMatchesToShow(std::string_view calloutId) const
{
    return ById.ValueOr(calloutId, {.requiredMatchesToShow = kNever}).requiredMatchesToShow;
}

std::string CalloutTuning::GetDescription(std::string_view calloutId) const
{
    return ById.ValueOr(calloutId, {}).description();
}
