#include "client/ui/collection/AttributePresentations.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/FielderPegScript.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Camera.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextureImage.h"

REGISTER_CLASS(BattingIncreasedPresentation);
REGISTER_CLASS(FieldingIncreasedPresentation);
REGISTER_CLASS(PitchingIncreasedPresentation);
REGISTER_CLASS(AbilityIncreasedPresentation);

namespace {

constexpr float kGrowSeconds = 0.35f;
constexpr float kSmallestDoor = 0.333f;

// The icons of pitches and abilities are drawn to be small. Here they fill a panel.
Ref<Sprite> LargeVersionOf(Ref<Sprite> icon)
{
    const Ref<Sprite> large = Resources::Find<Sprite>(icon->Name() + "_large");
    return large ? large : icon;
}

void ShowIcon(Ref<Sprite> smallIcon, Ref<Image> image, Ref<Image> shadow)
{
    const Ref<Sprite> icon = LargeVersionOf(smallIcon);
    image->SetSprite(icon);
    shadow->SetSprite(icon);
    Tuning::menuAudio()->cardUpgradeResultsScreen.doorgrowSting.Play();
}

Tween PopIcon(Ref<Image> image, Ref<Image> shadow)
{
    const Sequence both = Tweens::NewSequence();
    for (const Ref<Image>& part : {image, shadow})
        both.Join(Tweens::Scale(part->GetTransform(), 0.8f, kGrowSeconds).From().With(Ease::OutBounce));
    return both;
}

} // namespace

Vector2 BattingIncreasedPresentation::SizeAt(const std::string& cardId, int level)
{
    if (!m_maxSize)
        m_maxSize = hitWall->SizeDelta();
    const float share = Tuning::cards()->GetHitDoorSize(cardId, level) / 100;
    return {Lerp(kSmallestDoor * m_maxSize->x, m_maxSize->x, share), m_maxSize->y};
}

void BattingIncreasedPresentation::Setup(const std::string& cardId, int level, const NumericUpgrade&)
{
    hitWall->SetSizeDelta(SizeAt(cardId, level));
    Tuning::menuAudio()->cardUpgradeResultsScreen.doorgrowSting.Play();
}

Tween BattingIncreasedPresentation::StartPresentation(const std::string& cardId, int level, const NumericUpgrade&)
{
    return Tweens::SizeDelta(hitWall, SizeAt(cardId, level), kGrowSeconds).With(Ease::OutBounce);
}

float FieldingIncreasedPresentation::ScaleAt(const std::string& cardId, int level) const
{
    return Lerp(minScale, maxScale, Tuning::cards()->GetFielderSizePercentage(cardId, level) / 100);
}

void FieldingIncreasedPresentation::Setup(const std::string& cardId, int level, const NumericUpgrade&)
{
    if (!m_figure)
        m_figure = Instantiate(fielderPeg);
    figureImage->SetTexture(m_figure->Owner()->GetComponentInChildren<Camera>()->target);
    m_figure->Setup(cardId, ScaleAt(cardId, level));
    Tuning::menuAudio()->cardUpgradeResultsScreen.fielderscaleSting.Play();
}

Tween FieldingIncreasedPresentation::StartPresentation(const std::string& cardId, int level, const NumericUpgrade&)
{
    return m_figure->StartPresentation(ScaleAt(cardId, level), kGrowSeconds);
}

void FieldingIncreasedPresentation::OnDisable()
{
    if (const Ref<FielderPegScript> figure = std::exchange(m_figure, nullptr))
        figure->Owner()->Destroy();
}

void PitchingIncreasedPresentation::Setup(const std::string& cardId, int, const NumericUpgrade& stat)
{
    const std::vector<Ref<PitchData>> pitches = Tuning::cards()->GetPitchesData(cardId);
    const auto named =
        std::ranges::find_if(pitches, [&](const Ref<PitchData>& each) { return each->pitchNameKey == stat.name; });
    const Ref<PitchData> pitch = named != pitches.end() ? *named : At(pitches, 0);
    pitchingTypeText->SetText(Format(Localization::Get("PITCH_TYPE_TEXT"), pitch->pitchName()));
    ShowIcon(pitch->icon, pitchingTypeImage, pitchingTypeShadowImage);
}

Tween PitchingIncreasedPresentation::StartPresentation(const std::string&, int, const NumericUpgrade&)
{
    return PopIcon(pitchingTypeImage, pitchingTypeShadowImage);
}

void AbilityIncreasedPresentation::Setup(const std::string& cardId, int, const NumericUpgrade&)
{
    ShowIcon(Tuning::cards()->GetAbilityData(cardId)->abilityIcon, abilityImage, abilityShadowImage);
}

Tween AbilityIncreasedPresentation::StartPresentation(const std::string&, int, const NumericUpgrade&)
{
    return PopIcon(abilityImage, abilityShadowImage);
}
