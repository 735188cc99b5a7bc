#include "client/ui/collection/BatInfoPopupDialog.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/Localization.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BatStatWidget);
REGISTER_CLASS(BatInfoPopupDialog);

namespace {

GameServer::BatFunctions Bats()
{
    return GameServerManager::GetGameStateApi()->Bats();
}

const BatVisualTuning::BatVisual& VisualOf(const std::string& batId)
{
    return Tuning::batVisual()->GetVisual(Bats().GetVisualKey(batId));
}

} // namespace

std::string BatIconOf(const std::string& batId)
{
    return VisualOf(batId).iconName();
}

void BatStatWidget::SetData(const std::string& batId, const std::string& statId)
{
    const int level = Bats().GetBatStatLevel(batId, statId);
    const int percent = RoundHalfUp(Bats().GetBatStatValue(batId, statId) * 100);
    const auto& visual = Tuning::batVisual()->GetStatVisual(Bats().GetStatVisualKey(statId));
    statTitle->SetText(Format(Localization::Get(visual.titleLoc), level));
    statDescription->SetText(Format(Localization::Get(visual.descriptionLoc), percent));
    statImage->SetSprite(visual.icon);
    Owner()->SetActive(level > 0);
}

void BatInfoPopupDialog::Show(const std::string& batId, DateTime, const std::string&)
{
    Owner()->SetActive(true);
    const std::string bat = batId == "season_bat" ? Bats().SeasonBat() : batId;
    bool hasActiveStats = false;
    statInfoList->Populate(Bats().GetAllStats(), [&](const std::string& stat, Ref<SceneObject> row) {
        row->GetComponent<BatStatWidget>()->SetData(bat, stat);
        hasActiveStats |= row->IsActiveSelf();
    });
    noBonusesDisplayContainer->SetActive(!hasActiveStats);
    batImage->SetSpriteName(BatIconOf(bat));
    titleText->SetText(Localization::Get(VisualOf(bat).titleLoc));
    PanelMotion::PopIn(dialogPanel);
    NotYetBuilt("BatBonusDisplayWidget.Setup");
}
