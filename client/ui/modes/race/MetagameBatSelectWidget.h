#pragma once

#include "client/ui/collection/lineup/BatWidgets.h"

// One bat of the choice for a big swing race, with what a win with it adds there.
class MetagameBatSelectWidget : public BatSelectWidget {
public:
    static void MarkFields(Marks<MetagameBatSelectWidget>&);

    // The free image shows only on a bat of which the player has none.
    void Setup(const std::string& metagameId, const std::string& batId, bool forConfirmation, bool showFreeImage);

private:
    std::string BonusText(bool isDefault) const override;
    void OfferBat() const override;

    Ref<SceneObject> m_freeImage;
    std::string m_metagameId;

    BOOST_DESCRIBE_CLASS(MetagameBatSelectWidget, (BatSelectWidget), (), (), (m_freeImage))
};
