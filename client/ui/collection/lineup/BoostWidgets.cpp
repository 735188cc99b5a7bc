#include "client/ui/collection/lineup/BoostWidgets.h"

#include "client/common/Localization.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/store/PurchaseConfirmations.h"
#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BoostWidget);
REGISTER_CLASS(BoostDisplayWidget);
REGISTER_CLASS(BoostSelectWidget);
REGISTER_CLASS(BoostPreviewPopupDialog);
REGISTER_CLASS(BoostPreviewPopupScreen);

using GameServer::BoostType;

namespace {

const BoostData& DataOf(const std::string& id)
{
    if (const BoostData* data = Tuning::boostTuning()->TryGetValue(id))
        return *data;
    throw LookupError(Format("The boost tuning has no \"{0}\"", id));
}

} // namespace

void BoostWidget::MarkFields(Marks<BoostWidget>& marks)
{
    marks[&BoostWidget::m_boosterAmountText].EmptyByDefault();
    marks[&BoostWidget::m_boosterNameText].EmptyByDefault();
    marks[&BoostWidget::m_grayscaleShader].EmptyByDefault();
}

void BoostWidget::Setup(const std::string& id, int64_t amount, const Callback<>& onPressedCallback)
{
    Setup(DataOf(id), amount, onPressedCallback);
}

void BoostWidget::Setup(const BoostData& data, int64_t amount, const Callback<>& onPressedCallback)
{
    m_onPressedCallback = onPressedCallback;
    const Ref<BoostTuning> tuning = Tuning::boostTuning();
    const bool isOffensive = gamestate()->Boosts().GetBoostType(data.ID) == EnumName(BoostType::Offensive);
    m_boosterIcon->SetSprite(data.Ability->abilityIcon);
    m_boosterBoarder->SetSprite(isOffensive ? tuning->OffensiveBoarderIcon : tuning->DefensiveBoarderIcon);
    if (m_boosterNameText)
        m_boosterNameText->SetText(Localization::Get(data.TitleLoc));
    if (m_grayscaleShader)
        m_grayscaleShader->ApplyOverride(amount == 0);
    if (m_boosterAmountText) {
        m_boosterAmountText->Owner()->SetActive(amount >= 0);
        m_boosterAmountText->SetText(Format("x{0}", amount));
    }
}

void BoostDisplayWidget::SetData(const std::string& boostKey, int64_t amount, const Callback<>& onBoostPressed)
{
    SetData(DataOf(boostKey), amount, onBoostPressed);
}

void BoostDisplayWidget::SetData(const BoostData& data, int64_t amount, const Callback<>& onBoostPressed)
{
    m_boostNameText->SetText(Localization::Get(data.TitleLoc));
    m_boostWidget->Setup(data, amount, onBoostPressed);
}

void BoostSelectWidget::OnEnable()
{
    EventManager::AddListener(this, &BoostSelectWidget::OnBoostSelected);
}

void BoostSelectWidget::OnDisable()
{
    EventManager::RemoveListener(this, &BoostSelectWidget::OnBoostSelected);
}

void BoostSelectWidget::Setup(const std::string& id, bool forConfirmation)
{
    m_boostId = id;
    m_forConfirmation = forConfirmation;
    m_boostsAvailable = gamestate()->Boosts().GetBoostPurchases(id);
    m_boosternNameText->SetText(Localization::Get(DataOf(id).TitleLoc));
    m_boostPurchaseIcon->SetActive(m_boostsAvailable == 0 && !forConfirmation);
    m_boosterWidget->Setup(id, forConfirmation ? -1 : m_boostsAvailable, {this, &BoostSelectWidget::OnBoosterPressed});

    const std::string typeName = gamestate()->Boosts().GetBoostType(id);
    const std::optional<BoostType> type = TryParseEnum<BoostType>(typeName);
    if (!type)
        Log::Error(Format("Failed to parse {0} to {1}", typeName, "BoostType"));
    m_type = type.value_or(BoostType::Offensive);
}

void BoostSelectWidget::OnBoosterPressed()
{
    if (m_forConfirmation)
        return;
    if (m_boostsAvailable <= 0)
        return OnPurchaseButtonPressed();
    EventManager::Raise(BoostSelectedEvent(m_boostId, m_type));
}

void BoostSelectWidget::OnPurchaseButtonPressed()
{
    BoostPurchaseConfirmationPopupScreen::Show(m_boostId);
}

void BoostSelectWidget::OnInfoButtonPressed()
{
    BoostPreviewPopupScreen::Show(m_boostId);
}

void BoostSelectWidget::OnBoostSelected(const BoostSelectedEvent& event)
{
    if (!m_forConfirmation && event.Type == m_type)
        m_selectedHighlight->SetActive(event.BoostID == m_boostId && !IsSelected());
}

void BoostPreviewPopupDialog::Setup(const BoostData& data)
{
    m_boostWidget->Setup(data, -1);
    m_titleText->SetText(Localization::Get(data.TitleLoc));
    m_descriptionText->SetText(Localization::Get(data.DescLoc));
    Tweens::Scale(m_dialogPanel, 0, 0.15f).From().With(Ease::OutBack);
}

void BoostPreviewPopupScreen::Show(const std::string& boostID)
{
    Show(DataOf(boostID));
}

void BoostPreviewPopupScreen::Show(const BoostData& data)
{
    Open()->m_dialog->Setup(data);
}
