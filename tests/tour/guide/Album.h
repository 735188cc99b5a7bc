#pragma once

#include <string>

// The tour's pictures, for people to look at. They are only made when DIAMOND_RALLY_PICTURES names a folder, as
// tools/pictures does, because drawing is slow under the sanitizers.
namespace Album {

// Writes the last frame as "<caption>.png". When the tests have ended, all are laid out on sheets of ten.
void Add(const std::string& caption);

} // namespace Album
