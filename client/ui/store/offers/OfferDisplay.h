#pragma once

#include "client/Prelude.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "engine/data/Marks.h"

class DynamicImage;
class TimerText;

// What the dialogs, tiles and thumbnails of offers have in common. A part that is missing is skipped.
namespace OfferDisplay {

void Show(Ref<SceneObject>, bool show);
void Show(Ref<Component>, bool show);
// For a text that stands on a badge or a chip.
void ShowParent(Ref<Component>, bool show);
// Hidden without a name.
void ShowPicture(Ref<DynamicImage>, const std::string& spriteName);

// For a class whose templates each have only some of its parts.
template<class T, class... Members>
void MarkOptional(Marks<T>& marks, Members... members)
{
    (marks[members].EmptyByDefault(), ...);
}

// A single space without a term.
std::string TextOf(const std::string& term);
std::string ValueBadgeText(const std::string& term, const std::string& number);
std::string Uid(const std::string& offerId, int offerIndex);

// How many tiers of the season pass that many more tickets would reach.
int TiersSkippedBy(int64_t tickets);
// A term that counts tiers. For a single one there is another of its name and "_SINGLE".
std::string TiersText(const std::string& term, int tiers);
// For the reports: it came with the pass, or by itself.
void MarkAcceleratorPurchased(bool isBundled);
// The name of the crate's sprite.
std::string CratePicture(const std::string& crateKey);

// Takes the default crate for a key without a picture.
void Reveal(const std::optional<GameServer::GrantedRewards>&, const std::string& visualKey, const RevealCallback&);
// Once for each product that is still to be had.
void ReportTrigger(const std::string& offerId);

// Writes the offer's time once a second, and ends when that has run out.
Routine CountDown(std::string offerId, Ref<TimerText>, std::string finalFormat = {}, bool fitsRect = false);

} // namespace OfferDisplay
