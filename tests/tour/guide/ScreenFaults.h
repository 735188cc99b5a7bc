#pragma once

#include <string>
#include <vector>

// What is wrong with the screen as it stands, one line each, beginning with the object's path:
//  - a text with a term or a placeholder in it, or one that overflows, is cut or is smaller than the look allows;
//  - an image without its picture;
//  - a control that lies off the screen, is covered by a neighbour or is bound to nothing;
//  - a cross beside the header's arrow;
//  - a scroll view without content, which does not scroll;
//  - a reference of a client component that is unset and not marked `EmptyByDefault` (Marks.h).
// It draws nothing.
std::vector<std::string> FindScreenFaults();
