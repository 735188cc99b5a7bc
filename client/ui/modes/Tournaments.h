#pragma once

#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/base/DateTime.h"
#include "engine/core/Routine.h"

class TimerText;

namespace engine {
class Image;
class Text;
} // namespace engine

// What the screens of the season tournament and of the elimination tournament have in common.
namespace Tournaments {

// That of taking part for the empty id, and null for a crate that has none.
CrateVisualTuning::RewardVisual* VisualOfCrate(const std::string& crateId);
// Without a picture the image is disabled.
void ShowSmallCrate(Ref<Image>, const CrateVisualTuning::RewardVisual*);
void ShowCard(const std::string& cardId, Ref<Image> portrait, Ref<Text> name, Ref<Text> position);
// The term's text, with the team level for "[level]" and the XP that it takes for "[xp]". Level 0 is open to all.
std::string RequirementText(std::string_view term, int level);

// Ticks at once and then every second. It ends when it has shown zero.
Routine CountDown(Ref<TimerText>, DateTime end, std::string format = {});

void ShowTimeUp();
void ShowRefusal();

} // namespace Tournaments
