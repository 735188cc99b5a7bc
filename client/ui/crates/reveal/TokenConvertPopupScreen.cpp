#include "client/ui/crates/reveal/TokenConvertPopupScreen.h"

#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/crates/reveal/TokenItemWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/base/Strings.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(TokenConvertPopupScreen);
REGISTER_CLASS(TokenExchangeWidget);

using namespace GameServer;

namespace {

constexpr int kMostFlyingTokens = 100;

bool CanPlaceAny(const GameServerManager::GameStateApi& gamestate, CurrencyType token)
{
    const CardFunctions cards = gamestate.Cards();
    return gamestate.Currency().GetBalance(EnumName(token)) >= 1 &&
           std::ranges::any_of(
               cards.GetAllAvailableCardsByRarity(CurrencyFunctions::GetRarityForToken(token)),
               [&](const std::string& id) { return cards.GetCardMaxDuplicatesAvailable(id, true) > 0; });
}

} // namespace

bool TokenConvertPopupScreen::AttemptToShowTokenConversion(const GameState& gamestate, const GrantedRewards& rewards,
                                                           const RevealCallback& onScreenClosed)
{
    for (const CurrencyType token : kCardTokens) {
        if (CanPlaceAny(*gamestate, token)) {
            Show(token, rewards, onScreenClosed);
            return true;
        }
    }
    return false;
}

void TokenConvertPopupScreen::Show(CurrencyType tokenType, const GrantedRewards& rewards,
                                   const RevealCallback& onScreenClosed)
{
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        return;
    const Ref<TokenConvertPopupScreen> popup = Open();
    if (!popup)
        return;
    popup->m_tokenType = tokenType;
    popup->m_grantedRewards = rewards;
    popup->m_onScreenClosed = onScreenClosed;
    popup->SetupScreen();
}

void TokenConvertPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    if (!m_conversion.IsRunning())
        SetupScreen();
}

void TokenConvertPopupScreen::SetupScreen()
{
    const CardRarities rarity = CurrencyFunctions::GetRarityForToken(m_tokenType);
    const std::string rarityName = Translations::Text(Format("RARITY_NAME_{0}", EnumName(rarity)));
    m_titleText->SetText(ToUpper(rarityName));
    m_messageText->SetText(Format(Translations::Text("UPGRADE_CARDS_APPLY_DESC"), rarityName, rarityName));

    m_maxTokens = static_cast<int>(gamestate()->Currency().GetBalance(EnumName(m_tokenType)));
    m_tokenItemDisplay->Setup(rarity, m_maxTokens, 0);
    m_appliedTokens.Clear();
    m_cardsToWidget.Clear();
    m_cardsPanel->Populate(gamestate()->Cards().GetAllAvailableCardsByRarity(rarity),
                           [this](const std::string& cardId, Ref<SceneObject> item) {
                               const Ref<TokenExchangeWidget> row = item->GetComponent<TokenExchangeWidget>();
                               row->Setup(gamestate(), this, cardId);
                               row->tokenIcon->SetSpriteName(m_tokenItemDisplay->rarityTokenImage->spriteName());
                               m_cardsToWidget.Set(cardId, row);
                           });
    // A new team has few cards.
    m_cardsPanel->FitPanel();
    UpdateButtonStates(true);
    // While a token can be placed, closing would only open it again.
    closeButton->Owner()->SetActive(!m_pickRandomButton->IsInteractable());
}

std::vector<Ref<TokenExchangeWidget>> TokenConvertPopupScreen::RowsWithRoom() const
{
    std::vector<Ref<TokenExchangeWidget>> rows;
    for (const auto& [cardId, row] : m_cardsToWidget)
        if (row->HasRoom())
            rows.push_back(row);
    return rows;
}

// Without the cards whose tokens were taken back, which the rules would refuse.
vtDictionary<std::string, int> TokenConvertPopupScreen::PlacedTokens() const
{
    vtDictionary<std::string, int> placed;
    for (const auto& [cardId, count] : m_appliedTokens)
        if (count > 0)
            placed.Add(cardId, count);
    return placed;
}

void TokenConvertPopupScreen::UpdateButtonStates(bool enabled)
{
    const bool canPlaceMore = m_maxTokens > 0 && !RowsWithRoom().empty();
    m_continueButton->SetInteractable(enabled && !canPlaceMore && !PlacedTokens().empty());
    m_pickRandomButton->SetInteractable(enabled && canPlaceMore);
}

int TokenConvertPopupScreen::AttemptToAddTokens(const std::string& cardId, int currentTotal, int delta)
{
    const int moved = std::clamp(delta, -currentTotal, m_maxTokens);
    m_maxTokens -= moved;
    m_appliedTokens.Set(cardId, currentTotal + moved);
    m_tokenItemDisplay->SetCount(m_maxTokens);
    UpdateButtonStates(true);
    return currentTotal + moved;
}

void TokenConvertPopupScreen::OnItemSelected(const std::string& cardId)
{
    for (const auto& [id, row] : m_cardsToWidget)
        row->SetSelected(id == cardId);
}

void TokenConvertPopupScreen::OnRandomClicked()
{
    const int split = gamestate()->Cards().GetCardTokenSplit();
    for (auto rows = RowsWithRoom(); m_maxTokens > 0 && !rows.empty(); rows = RowsWithRoom())
        rows[Random().Integer(0, std::ssize(rows))]->AddTokens(split < 1 ? m_maxTokens : split);
    OnOkButtonClicked();
}

void TokenConvertPopupScreen::OnOkButtonClicked()
{
    const std::string tokenKey(EnumName(m_tokenType));
    const auto result = gamestate()->ExecuteCommand(
        CommandApi::ExchangeCardTokens{.tokenKey = tokenKey, .appliedCards = PlacedTokens()});
    if (!result || result->GrantedCards.empty())
        return;
    Analytics::ExchangeTokens(tokenKey, result->GrantedCards);
    m_conversion = StartRoutine(AnimateTokenConversion());
}

Routine TokenConvertPopupScreen::AnimateTokenConversion()
{
    UpdateButtonStates(false);
    for (const auto& [cardId, row] : m_cardsToWidget)
        row->SelectionFinalized = true;
    OnItemSelected("");
    co_await NextFrame{};

    const Ref<Transform> tokenImage = m_tokenItemDisplay->rarityTokenImage->GetTransform();
    for (const auto& [cardId, count] : m_appliedTokens) {
        co_await AnimToTarget(tokenImage, m_cardsToWidget.At(cardId)->tokenIcon->GetTransform(), count, 1);
        co_await Seconds{1.5f};
    }
    co_await Seconds{0.5f};
    OnCloseButtonClicked();
}

Routine TokenConvertPopupScreen::AnimToTarget(Ref<Transform> effectIcon, Ref<Transform> target, int numTokens,
                                              float animDuration)
{
    RectTransformExtension::TweenExplodeAndSeek(target, {.startPosition = effectIcon->Position(),
                                                         .explosionOffset = {0, 50},
                                                         .count = std::min(numTokens, kMostFlyingTokens),
                                                         .explodeTime = animDuration * 0.3f,
                                                         .seekTime = animDuration * 0.7f,
                                                         .radius = 50,
                                                         .parent = m_presentationOverlay});
    co_await NextFrame{};
}

void TokenConvertPopupScreen::OnCloseButtonClicked()
{
    // Copies, because the next rarity's opening replaces both.
    const GrantedRewards rewards = m_grantedRewards;
    const RevealCallback onScreenClosed = std::exchange(m_onScreenClosed, nullptr);
    Close();
    if (!AttemptToShowTokenConversion(gamestate(), rewards, onScreenClosed))
        onScreenClosed(gamestate(), rewards);
}

void TokenConvertPopupScreen::OnBackPressed()
{
    if (closeButton->Owner()->IsActiveSelf())
        OnCloseButtonClicked();
}

void TokenExchangeWidget::Setup(const TokenConvertPopupScreen::GameState& gamestate,
                                Ref<TokenConvertPopupScreen> tokenConvertScreen, const std::string& cardId)
{
    m_gamestate = gamestate;
    m_tokenConvertScreen = tokenConvertScreen;
    m_cardId = cardId;
    m_playerCard->SetCardId(gamestate, cardId);
    m_playerCard->GetRosterBadges()->ClearBadgeState(RosterBadgeState::New | RosterBadgeState::Swap);
    m_maxDuplicates = std::max(gamestate->Cards().GetCardMaxDuplicatesAvailable(cardId, true), 0);
    m_tuningDelta = gamestate->Cards().GetCardTokenSplit();
    m_currentCardsCount = 0;
    SelectionFinalized = false;
    SetSelected(false);
}

void TokenExchangeWidget::SetSelected(bool selected)
{
    m_selectButton->SetInteractable(!selected);
    m_addButton->Owner()->SetActive(selected);
    m_subButton->Owner()->SetActive(selected);
    if (!SelectionFinalized)
        UpdateButtonStates();
}

void TokenExchangeWidget::OnSelect()
{
    if (SelectionFinalized)
        return;
    if (m_tuningDelta > 0)
        m_tokenConvertScreen->OnItemSelected(m_cardId);
    else if (m_currentCardsCount == 0)
        AddTokens(m_maxDuplicates);
    else
        SubTokens(m_currentCardsCount);
}

void TokenExchangeWidget::AddTokens(int count)
{
    MoveTokens(std::min({count, m_maxDuplicates, m_tokenConvertScreen->GetTokensRemaining()}));
}

void TokenExchangeWidget::MoveTokens(int delta)
{
    // First, because the popup asks whether any card has room left.
    m_maxDuplicates -= std::max(delta, -m_currentCardsCount);
    m_currentCardsCount = m_tokenConvertScreen->AttemptToAddTokens(m_cardId, m_currentCardsCount, delta);
    UpdateButtonStates();
}

void TokenExchangeWidget::UpdateButtonStates()
{
    const int left = m_tokenConvertScreen->GetTokensRemaining();
    m_addButton->SetInteractable(left > 0 && HasRoom());
    m_subButton->SetInteractable(m_currentCardsCount > 0);
    m_addButtonText->SetText(Format("+{0}", std::min(m_tuningDelta, left)));
    m_subButtonText->SetText(Format("{0}", -std::min(m_tuningDelta, m_currentCardsCount)));
    m_appliedTokensText->SetText(m_currentCardsCount > 0 ? Format("+{0}", m_currentCardsCount) : "");
    tokenIcon->Owner()->SetActive(m_currentCardsCount > 0);

    const auto [duplicates, required] = m_gamestate->Cards().GetCardLevelProgress(m_cardId);
    m_playerCard->SetCardLevelProgress(duplicates + m_currentCardsCount, required);
}
