#include "client/ui/social/clubs/ClubLogoWidget.h"

#include "client/rules/core/state/ClubStateData.h"
#include "client/session/Tuning.h"
#include "client/ui/social/clubs/ClubIconImage.h"
#include "client/ui/social/clubs/LogoDesignTuning.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

#include <set>

using namespace GameServer;

REGISTER_CLASS(ClubLogoWidget);

namespace {

struct UnknownEmblems {
    std::set<std::pair<std::string, std::string>> logged;
};

// A newer game than this one may have designed it.
bool IsKnown(const ClubEmblem& emblem)
{
    if (Tuning::logoDesign()->Has(emblem.ForegroundId, emblem.BackgroundId))
        return true;
    if (Service<UnknownEmblems>().logged.emplace(emblem.ForegroundId, emblem.BackgroundId).second)
        Log::Warning("Unknown club emblem \"" + emblem.ForegroundId + "\" on \"" + emblem.BackgroundId + "\"");
    return false;
}

} // namespace

bool ClubLogoWidget::validLogo(const std::optional<ClubEmblem>& emblem)
{
    return emblem && !emblem->ForegroundId.empty() && !emblem->BackgroundId.empty() &&
           !emblem->ForegroundColor.empty() && !emblem->BackgroundColor.empty() && !emblem->OutlineColor.empty();
}

void ClubLogoWidget::Setup(const ClubStateData& club)
{
    if (club.isValid())
        Setup(club.Attributes.Emblem);
}

void ClubLogoWidget::Setup(const std::optional<ClubEmblem>& emblem)
{
    // A recycled row must not go on showing the emblem of the club before.
    if (!validLogo(emblem) || !IsKnown(*emblem))
        return logoImage->Show({});
    const Ref<LogoDesignTuning> designs = Tuning::logoDesign();
    Setup(designs->GetForegroundIconNameById(emblem->ForegroundId),
          designs->GetBackgroundIconNameById(emblem->BackgroundId), emblem->GetForegroundColor(),
          emblem->GetBackgroundColor(), emblem->GetOutlineColor());
}

void ClubLogoWidget::Setup(const std::string& fgName, const std::string& bgName, Color fgColor, Color bgColor,
                           Color outline)
{
    logoImage->Show({fgName, bgName, fgColor, bgColor, outline});
}
