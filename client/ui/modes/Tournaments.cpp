/*
 * Gives the tournament screens shared steps for filling in crates, cards, requirements and timers.
 * The crate functions work as a pair: one finds the visual, the other accepts its result even when
 * that is null. The countdown is a routine that a screen starts or awaits, and its end is the cue
 * for what follows. It takes the time from the server clock, so its end has to be given in that
 * clock too.
 */
#include "client/ui/modes/Tournaments.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"

using namespace GameServer;

CrateVisualTuning::RewardVisual* Tournaments::VisualOfCrate(const std::string& crateId)
{
    const Ref<CrateVisualTuning> visuals = Tuning::crateVisual();
    return crateId.empty() ? visuals->GetRewardVisuals("participation") : visuals->OfCrate(crateId);
}

void Tournaments::ShowSmallCrate(Ref<Image> image, const CrateVisualTuning::RewardVisual* visual)
{
    const Ref<Sprite> sprite =
        visual ? LocalizationUtility::GetObjectTranslation<Sprite>(visual->spriteSmallLoc) : nullptr;
    // The sprite is set even when it is null, so a reused image does not keep the last crate's
    // picture.
    image->SetSprite(sprite);
    image->SetEnabled(static_cast<bool>(sprite));
}

void Tournaments::ShowCard(const std::string& cardId, Ref<Image> portrait, Ref<Text> name, Ref<Text> position)
{
    const CardFieldPosition plays = gamestate()->Cards().GetCardFieldPosition(cardId);
    portrait->SetSprite(Tuning::cards()->GetCardSpriteSmall(cardId));
    // A card whose name has no translation shows its id in capitals.
    name->SetText(Translations::Find(CardTuning::GetCardName(cardId)).value_or(ToUpper(cardId)));
    position->SetText(Localization::Get("CARD_POSITION_NAME_SHORT_" + ToUpper(EnumName(plays))));
}

std::string Tournaments::RequirementText(std::string_view term, int level)
{
    // Catches negative levels too, so the XP lookup below only gets levels from 1.
    if (level < 1)
        return Localization::Get("TOURNAMENT_OPEN_TO_ALL");
    const int xp = gamestate()->Cards().GetTeamXPRequirementForLevel(level);
    // With level 3 and an XP requirement of 500, "Level [level]: [xp] XP" would become "Level 3:
    // 500 XP".
    return Replace(Replace(Localization::Get(term), "[level]", ToText(level)), "[xp]", ToText(xp));
}

// The format is taken by value because the routine outlives the call that started it.
Routine Tournaments::CountDown(Ref<TimerText> timer, DateTime end, std::string format)
{
    while (true) {
        // Worked out afresh at each tick, so late ticks do not add up. With 2.5 seconds left it
        // shows about 2.5, 1.5, 0.5 and then 0, as the negative rest is raised to zero.
        const TimeSpan left = std::max(end - ServerTime::UtcNow(), TimeSpan());
        timer->SetTime(left, {.formatStringForFinalResult = format});
        // Tested after the timer is set, so zero is shown before the routine ends.
        if (left == TimeSpan())
            co_return;
        co_await Seconds{1};
    }
}

void Tournaments::ShowTimeUp()
{
    GenericPopupScreen::Show("EVENT_TIME_UP_TITLE", "EVENT_TIME_UP_DESCRIPTION", false, false);
}

void Tournaments::ShowRefusal()
{
    GenericPopupScreen::Show("TOURNAMENT_REFUSED_TITLE", "TOURNAMENT_REFUSED_MESSAGE", false, false);
}
