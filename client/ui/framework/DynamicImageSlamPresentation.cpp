#include "client/ui/framework/DynamicImageSlamPresentation.h"

#include "client/ui/framework/DynamicImage.h"
#include "client/ui/modes/GameModeEndReward.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(DynamicImageSlamPresentation);

void DynamicImageSlamPresentation::MarkFields(Marks<DynamicImageSlamPresentation>& marks)
{
    marks[&DynamicImageSlamPresentation::image].EmptyByDefault();
    marks[&DynamicImageSlamPresentation::m_rewardContainer].EmptyByDefault();
}

void DynamicImageSlamPresentation::SetSprite(const std::string& spriteName)
{
    if (!image)
        return;
    image->Owner()->SetActive(true);
    image->SetSpriteName(spriteName);
    image->SetEnabled(!spriteName.empty());
}

void DynamicImageSlamPresentation::SetupReward(const std::optional<std::string>& crateID,
                                               GameServer::CurrencyType currencyType, int amount)
{
    if (image)
        image->Owner()->SetActive(false);
    if (!m_rewardContainer)
        return;
    if (crateID)
        m_rewardContainer->Setup(*crateID);
    else
        m_rewardContainer->Setup(currencyType, amount);
}

std::vector<Ref<Component>> DynamicImageSlamPresentation::Pictures() const
{
    return {image, m_rewardContainer};
}
