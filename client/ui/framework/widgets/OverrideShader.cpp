/*
 * Keeps the first material and colour of each graphic in a map by instance id, and switches
 * between those and the override. New graphics are recorded before the switch, so the override
 * that it sets is not taken for an original.
 */
#include "client/ui/framework/widgets/OverrideShader.h"

#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/text/Text.h"

REGISTER_CLASS(OverrideShader);

void OverrideShader::Check()
{
    for (const Ref<Graphic>& graphic : Owner()->GetComponentsInChildren<Graphic>(Inactive::Include))
        if (!m_originals.Contains(graphic->InstanceId()) && !(ignoreText && graphic.As<Text>()))
            m_originals.Add(graphic->InstanceId(), {graphic, graphic->GetMaterial(), graphic->GetColor()});
}

void OverrideShader::ApplyOverride(bool apply)
{
    Check();
    for (const auto& [id, original] : m_originals) {
        // Entries stay in the map, so one whose graphic reference has become empty is passed over.
        if (!original.graphic)
            continue;
        original.graphic->SetMaterial(apply ? overrideMaterial : original.material);
        if (original.graphic.As<Text>())
            original.graphic->SetColor(apply ? overrideTextColor : original.color);
    }
}
