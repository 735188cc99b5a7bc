#include "client/ui/collection/lineup/BatWidgets.h"

#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatSwapPopupScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/store/PurchaseConfirmations.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(BatCardWidget);
REGISTER_CLASS(BatSwapButton);
REGISTER_CLASS(BatSelectWidget);
REGISTER_CLASS(BatSelectButton);
REGISTER_CLASS(BatItemDisplayWidget);
REGISTER_CLASS(BatBonusRewardWidget);

namespace {

GameServer::BatFunctions Bats()
{
    return gamestate()->Bats();
}

} // namespace

std::string BatDisplay::Resolve(const std::string& batId)
{
    return batId == "season_bat" ? Bats().SeasonBat() : batId;
}

BatVisualTuning::BatVisual& BatDisplay::VisualOf(const std::string& batId)
{
    return Tuning::batVisual()->GetVisual(Bats().GetVisualKey(Resolve(batId)));
}

void BatDisplay::Show(const std::string& batId, Ref<Text> name, Ref<DynamicImage> picture)
{
    const BatVisualTuning::BatVisual& visual = VisualOf(batId);
    if (name)
        name->SetText(Localization::Get(visual.titleLoc));
    if (picture)
        picture->SetSpriteName(visual.iconName());
}

std::string BatDisplay::CountSyntax(int count)
{
    return Localization::Get(count == 1 ? "BAT_COUNT_TEXT_SINGLE" : "BAT_COUNT_TEXT_PLURAL");
}

float BatDisplay::AbilityBonus(const std::string& batId, const std::string& cardId)
{
    const bool isPitcher = gamestate()->Cards().GetCardFieldPosition(cardId) == GameServer::CardFieldPosition::Pitcher;
    return isPitcher ? 0 : Bats().GetAbilityBonusStatValue(batId);
}

std::string BatDisplay::GameModeBonusText(const std::string& batId)
{
    const auto modes = gamestate()->GameModes();
    const auto bonus = modes.GetBatBonus(GameModeScreen::gameModeTuningKey(), batId);
    const auto [p, q] = bonus.value_or(GameServer::BatBonus());
    if (GameModeScreen::GameType() == GameModeScreen::GameModeType::PennantRace)
        return Format(Localization::Get("BAT_BONUS_REWARD_TEXT"), RoundTowardZero(q * 100));
    if (!bonus)
        return Localization::Get("BIG_SWING_RACE_BAT_NO_BONUS");
    return Format(Localization::Get("HOME_RUN_BLAST_BAT_BONUS"), RoundTowardZero(p * 100), RoundTowardZero(q));
}

void BatCardWidget::MarkFields(Marks<BatCardWidget>& marks)
{
    marks[&BatCardWidget::selectedHighlight].EmptyByDefault();
    marks[&BatCardWidget::eventBonus].EmptyByDefault();
    marks[&BatCardWidget::Pip].EmptyByDefault();
}

void BatCardWidget::OnFirstOpen()
{
    if (Pip)
        Pip->Setup(0);
}

void BatCardWidget::Setup(const std::string& batId)
{
    m_batId = BatDisplay::Resolve(batId);
    UpdateDisplay();
}

void BatCardWidget::UpdateDisplay()
{
    if (m_batId.empty())
        return;
    BatDisplay::Show(m_batId, nameText, batImage);

    const bool isDefault = Bats().IsDefaultBat(m_batId);
    const int count = Bats().GetBatCount(m_batId);
    const char* amount = isDefault ? "UNLIMITED_TEXT" : count > 1 ? "BAT_COUNT_TEXT_PLURAL" : "BAT_COUNT_TEXT_SINGLE";
    const auto& colors = Tuning::uiVisual()->screen.batSwap;
    amountText->SetText(Format(Localization::Get(amount), count));
    amountText->SetColor(isDefault || count > 0 ? colors.SomeBatsTextColor : colors.NoBatsTextColor);

    SetHighlighted(m_batId == Bats().GetActiveBat());
    if (eventBonus)
        eventBonus->SetActive(Bats().GetBatGivesEventBonus(m_batId));
}

void BatCardWidget::SetHighlighted(bool isHighlighted)
{
    if (selectedHighlight)
        selectedHighlight->SetActive(isHighlighted);
}

void BatSwapButton::MarkFields(Marks<BatSwapButton>& marks)
{
    marks[&BatSwapButton::badge].EmptyByDefault();
}

void BatSwapButton::UpdateDisplay()
{
    m_equippedBat = Bats().GetActiveBat();
    Owner()->SetActive(Bats().CanEquipSpecialBats());
    BatDisplay::Show(m_equippedBat, titleText, batImage);
    if (badge)
        badge->Setup(Bats().GetEquipPipCount());
}

void BatSwapButton::OnUpdate()
{
    if (Bats().GetActiveBat() != m_equippedBat)
        UpdateDisplay();
}

void BatSwapButton::OnClickBatSwap()
{
    BatSwapPopupScreen::Show();
}

void BatSelectWidget::OnEnable()
{
    EventManager::AddListener(this, &BatSelectWidget::OnBatSelected);
}

void BatSelectWidget::OnDisable()
{
    EventManager::RemoveListener(this, &BatSelectWidget::OnBatSelected);
}

void BatSelectWidget::Setup(const std::string& batId, bool forConfirmation)
{
    m_batId = batId;
    BatDisplay::Show(batId, m_nameText, m_batImage);

    const bool isDefault = Bats().IsDefaultBat(batId);
    m_batCount = isDefault ? 1 : Bats().GetBatCount(batId);
    const bool isForSale = m_batCount <= 0 && !forConfirmation;
    m_selectedHighlight->SetActive(false);
    m_purchaseButton->SetActive(isForSale);
    m_overrideShader->ApplyOverride(isForSale);

    const auto& colors = Tuning::uiVisual()->screen.batSwap;
    m_amountText->Owner()->SetActive(!forConfirmation);
    m_amountText->SetText(
        Format(Localization::Get(isDefault ? "UNLIMITED_TEXT" : "PENNANT_RACE_BAT_QUANTITY"), m_batCount));
    m_amountText->SetColor(m_batCount > 0 ? colors.BlackSomeBatsTextColor : colors.RedNoBatsTextColor);
    m_bonusText->SetText(BonusText(isDefault));
}

std::string BatSelectWidget::BonusText(bool) const
{
    return BatDisplay::GameModeBonusText(m_batId);
}

void BatSelectWidget::OnBatPressed()
{
    if (m_batCount < 1)
        OfferBat();
    // The last one may have been used since.
    else if (!Equip(m_batId))
        Setup(std::string(m_batId), false);
}

bool BatSelectWidget::Equip(const std::string& batId)
{
    gamestate()->ExecuteCommand(GameServer::CommandApi::SwapActiveBat{.batId = batId});
    if (Bats().GetActiveBat() != batId)
        return false;
    EventManager::Raise(BatSelectedEvent(batId));
    GameManager::PreMatch().players[0].equippedBat = batId;
    return true;
}

void BatSelectWidget::OfferBat() const
{
    GameModeBatPurchaseConfirmationPopupScreen::Show(m_batId);
}

void BatSelectWidget::OnBatSelected(const BatSelectedEvent& event)
{
    m_selectedHighlight->SetActive(event.BatId == m_batId);
}

void BatSelectButton::Setup(const std::string& batId)
{
    m_batID = batId;
    Refresh();
}

void BatSelectButton::Refresh()
{
    const bool hasBat = !m_batID.empty();
    const bool isHeld = hasBat && (Bats().IsDefaultBat(m_batID) || Bats().GetBatCount(m_batID) > 0);
    const bool isActive = isHeld && m_batID == Bats().GetActiveBat();
    m_purchaseButton->SetActive(hasBat && !isHeld);
    m_activeButton->SetActive(isActive);
    m_selectButton->SetActive(isHeld && !isActive);
}

void BatItemDisplayWidget::MarkFields(Marks<BatItemDisplayWidget>& marks)
{
    marks[&BatItemDisplayWidget::totalText].EmptyByDefault();
}

void BatItemDisplayWidget::Setup(const std::string& batId, int amount, const std::string& amountSyntax, bool fullName)
{
    BatDisplay::Show(batId, titleText, batImage);
    if (fullName)
        titleText->SetText(Format(Localization::Get("BAT_COUNT_TEXT_SINGLE"), titleText->GetText()));
    if (totalText)
        totalText->SetText(amountSyntax.empty() ? ToText(amount) : Format(amountSyntax, amount));
}

void BatBonusRewardWidget::Setup(const std::string& batId, int64_t amount, float bonusPercent)
{
    BatDisplay::Show(batId, {}, batImage);
    rewardAmountText->SetText(ToText(amount) + " <sprite name=CurrencyRegular>");
    bonusPercentText->SetText(Format(Localization::Get("BAT_BONUS_REWARD_TEXT"), RoundHalfToEven(bonusPercent * 100)));
}
