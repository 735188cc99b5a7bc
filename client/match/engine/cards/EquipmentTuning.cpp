/*
 * Indexes four lists of items by id, with pointers into those lists, so changing a list after
 * OnLoaded calls for running it again.
 */
#include "client/match/engine/cards/EquipmentTuning.h"

#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/ui/framework/NamedAssets.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"

REGISTER_CLASS(EquipmentTuning);

Ref<Material> EquipmentTuning::SerializableEquipment::equipmentMaterial() const
{
    return LoadNamed<Material>(_equipmentMaterial);
}

void EquipmentTuning::OnLoaded()
{
    m_ById.Clear();
    // Sets the order of GetAllEquipment.
    for (const auto* items : {&Helmets, &Gloves, &Shoes, &Jerseys})
        for (const SerializableEquipment& item : *items)
            m_ById.Add(item.id, &item);
}
