#include "client/ui/store/offers/OfferDisplay.h"

#include "client/audio/SoundBehaviours.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameServerManager.h"
#include "client/session/GameStateApi.h"
#include "client/startup/Localization.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"

namespace OfferDisplay {

void Show(Ref<SceneObject> part, bool show)
{
    if (part)
        part->SetActive(show);
}

void Show(Ref<Component> part, bool show)
{
    if (part)
        part->Owner()->SetActive(show);
}

void ShowParent(Ref<Component> part, bool show)
{
    if (part)
        part->Owner()->Parent()->SetActive(show);
}

void ShowPicture(Ref<DynamicImage> picture, const std::string& spriteName)
{
    Show(picture, !spriteName.empty());
    if (picture && !spriteName.empty())
        picture->SetSpriteName(spriteName);
}

void OnTap(Ref<Component> part, const Callback<>& action)
{
    const Ref<Button> button = part ? part->GetComponent<Button>() : nullptr;
    if (!button)
        return;
    button->onClick.Clear();
    // One that has not woken yet adds its click when it does.
    if (const auto click = part->GetComponent<ClickSoundBehaviour>(); click && part->Owner()->IsActiveInHierarchy())
        click->AddClickBehavior();
    button->onClick.Add(action);
}

std::string TextOf(const std::string& term)
{
    return term.empty() ? " " : Localization::Get(term);
}

std::string ValueBadgeText(const std::string& term, const std::string& number)
{
    return Replace(TextOf(term), "{value}", number);
}

std::string BatCountSyntax(int count)
{
    return Localization::Get(count == 1 ? "BAT_COUNT_TEXT_SINGLE" : "BAT_COUNT_TEXT_PLURAL");
}

std::string Uid(const std::string& offerId, int offerIndex)
{
    return Format("{0}_{1}", offerId, offerIndex);
}

Routine CountDown(std::string offerId, Ref<TimerText> timer, std::string finalFormat, bool fitsRect)
{
    while (true) {
        const TimeSpan left = GameServerManager::GetGameStateApi()->Store().GetSalesOfferTimeRemaining(
            offerId, GameServer::ServerTime::UtcNow());
        if (timer)
            timer->SetTime(left, {.precision = 2, .formatStringForFinalResult = finalFormat});
        if (timer && fitsRect)
            timer->GetRectTransform()->SetSizeDelta(timer->PreferredSize());
        if (left <= TimeSpan())
            co_return;
        co_await RealSeconds{1};
    }
}

} // namespace OfferDisplay
