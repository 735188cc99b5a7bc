#include "client/ui/crates/packs/CardPackImageWidget.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(CardPackImageWidget);
REGISTER_CLASS(EquipmentImageWidget);
REGISTER_CLASS(CardPackProgressHandle);

namespace {

struct Swing {
    float degrees;
    float seconds;
};

constexpr Swing kWiggle[] = {{-30, 0.2f}, {-5, 0.175f}, {-25, 0.15f}, {-10, 0.125f}, {-15, 0.1f}};

void LogMissingVisual(const std::string& id)
{
    Log::Error("No visual data exists for pack '" + id + "'");
}

} // namespace

void ClaimablePicture::MarkFields(Marks<ClaimablePicture>& marks)
{
    marks[&ClaimablePicture::m_glowVFX].EmptyByDefault();
}

Ref<Image> ClaimablePicture::GetImage() const
{
    return packImage->image();
}

void ClaimablePicture::OverrideSprite(const std::string& spriteName)
{
    packImage->SetSpriteName(spriteName);
}

void ClaimablePicture::StartCanClaimEffects()
{
    StopCanClaimEffects();
    if (m_glowVFX)
        m_glowVFX->Play();
    const Ref<Transform> picture = packImage->GetTransform();
    m_restingRotation = picture->LocalRotation();
    const Sequence wiggle = Tweens::NewSequence();
    for (const Swing& swing : kWiggle)
        wiggle.Append(Tweens::RotateLocal(picture, {0, 0, swing.degrees}, swing.seconds));
    m_wiggleSequence = wiggle.Wait(2).Forever().BoundTo(this);
}

void ClaimablePicture::StopCanClaimEffects()
{
    if (m_glowVFX)
        m_glowVFX->Stop();
    if (!m_wiggleSequence.Exists())
        return;
    m_wiggleSequence.Kill();
    packImage->GetTransform()->SetLocalRotation(m_restingRotation);
}

void CardPackImageWidget::MarkFields(Marks<CardPackImageWidget>& marks)
{
    marks[&CardPackImageWidget::divisionText].EmptyByDefault();
}

void CardPackImageWidget::SetData(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                                  const std::string& packId)
{
    if (packId.empty())
        return;
    const GameServer::CrateFunctions crates = gamestate->Crates();
    m_crateVisualData = Tuning::crateVisual()->OfCrate(packId);
    if (m_crateVisualData)
        OverrideSprite(Localization::Get(m_crateVisualData->spriteAssetLoc));
    else
        LogMissingVisual(packId);

    if (!divisionText)
        return;
    divisionText->Owner()->Parent()->SetActive(crates.GetTotalCardCount(packId, true) >= 1);
    divisionText->SetText(
        Format(Localization::Get("MATCHWIN_CRATE_DIVISION_LABEL"), crates.GetDivisionForCrateKey(packId, true)));
}

void EquipmentImageWidget::SetData(const GameServer::GuaranteedEquipments::Equipment& equipment)
{
    m_equipmentVisualData = &Tuning::equipmentTuning()->GetEquipmentById(equipment.EquipmentID);
    OverrideSprite(m_equipmentVisualData->cardSpriteSmall);
    countText->SetText(std::to_string(equipment.Count));
}

void CardPackProgressHandle::SetState(State state)
{
    const bool isCurrent = state == State::CURRENT;
    const float scale = isCurrent ? 1 : 0.9f;
    innerCircle->SetColor(At(innerCircleColors, static_cast<int>(state)));
    packImage->GetTransform()->SetLocalScale({scale, scale, scale});
    packImage->SetColor(state == State::PAST ? Colors::kGray : Colors::kWhite);
    glow->SetActive(isCurrent);
    if (std::exchange(m_currentState, state) == State::AHEAD && isCurrent)
        At(Tuning::gameplayAudioEvents()->pennantRewardTiers, m_tier).Play();
}

void CardPackProgressHandle::SetScore(int64_t score)
{
    scoreText->SetText(std::to_string(score));
}

void CardPackProgressHandle::SetPackImage(const std::string& packVisualId)
{
    const CrateVisualTuning::RewardVisual* visual = Tuning::crateVisual()->GetRewardVisuals(packVisualId);
    if (!visual)
        return LogMissingVisual(packVisualId);
    packImage->SetSprite(LocalizationUtility::GetObjectTranslation<Sprite>(visual->spriteAssetLoc));
}
