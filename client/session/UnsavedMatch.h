#pragma once

#include <functional>

// The end of a match that was played out but could not be saved, as on a full disk. It outlives the reboot that
// follows, where the kit still holds the match and would take it for one that was left.
namespace UnsavedMatch {

// `save` runs once more, at the next boot, unless it is forgotten before.
void Keep(std::function<void()> save);
void Forget();
void SaveKept();

} // namespace UnsavedMatch
