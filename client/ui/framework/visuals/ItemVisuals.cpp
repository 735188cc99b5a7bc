#include "client/ui/framework/visuals/ItemVisuals.h"

#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/NamedAssets.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Sprite.h"

REGISTER_CLASS(CrateVisualTuning);
REGISTER_CLASS(BatVisualTuning);
REGISTER_CLASS(StoreVisualTuning);
REGISTER_CLASS(AttributeVisualTuning);

void CrateVisualTuning::OnLoaded()
{
    m_ById.Rebuild(rewardVisuals, &RewardVisual::Id);
}

CrateVisualTuning::RewardVisual* CrateVisualTuning::GetRewardVisuals(const std::string& id) const
{
    return IsBlank(id) ? nullptr : m_ById.ValueOr(id, nullptr);
}

CrateVisualTuning::RewardVisual* CrateVisualTuning::OfCrate(const std::string& crateKey) const
{
    return GetRewardVisuals(gamestate()->Crates().GetCrateIconAssetId(crateKey));
}

Ref<Mesh> BatVisualTuning::BatVisual::batMesh() const
{
    return LoadNamed<Mesh>(_batMesh);
}

Ref<Material> BatVisualTuning::BatVisual::batMaterial() const
{
    return LoadNamed<Material>(_batMaterial);
}

void BatVisualTuning::OnLoaded()
{
    m_batsById.Rebuild(batVisuals, &BatVisual::key);
    m_statsById.Rebuild(batStatVisuals, &BatStatVisual::key);
}

void StoreVisualTuning::OnLoaded()
{
    m_ById.Rebuild(storeVisuals, &StoreVisual::key);
}

std::string AttributeVisualTuning::AttributeVisual::highlightText() const
{
    return Translations::Text(highlightTextKey);
}

const AttributeVisualTuning::AttributeVisual& AttributeVisualTuning::GetAttributeVisual(const std::string& attName,
                                                                                        bool getAbility) const
{
    if (getAbility)
        return ability;
    if (attName == "Batting")
        return batting;
    return attName == "Fielding" ? fielding : pitching;
}
