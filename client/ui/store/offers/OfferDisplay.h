#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include "engine/data/Marks.h"

class DynamicImage;
class TimerText;

// What the dialogs, tiles and thumbnails of offers all do to their parts. Each skips a part that is missing.
namespace OfferDisplay {

void Show(Ref<SceneObject>, bool show);
void Show(Ref<Component>, bool show);
// For a text that stands on a badge or a chip.
void ShowParent(Ref<Component>, bool show);
// Hidden without a name.
void ShowPicture(Ref<DynamicImage>, const std::string& spriteName);
// Makes this all that a tap on it does, besides its click.
void OnTap(Ref<Component>, const Callback<>&);

// For a class whose templates each have only some of its parts.
template<class T, class... Members>
void MarkOptional(Marks<T>& marks, Members... members)
{
    (marks[members].EmptyByDefault(), ...);
}

// A single space without a term.
std::string TextOf(const std::string& term);
std::string ValueBadgeText(const std::string& term, const std::string& number);
// Has a place for the count.
std::string BatCountSyntax(int count);
std::string Uid(const std::string& offerId, int offerIndex);

// Writes the offer's time once a second, and ends when that has run out.
Routine CountDown(std::string offerId, Ref<TimerText>, std::string finalFormat = {}, bool fitsRect = false);

} // namespace OfferDisplay
