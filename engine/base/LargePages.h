#pragma once

namespace engine {

// Lets all that the program allocates from now on lie in pages of 2 MB. By pages of 4 KB, taking memory is a fifth of
// the game's start and up to half of the time in which a screen first opens.
void UseLargePages();

} // namespace engine
