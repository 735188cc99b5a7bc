#pragma once

#include "engine/core/Object.h"

#include <string>
#include <vector>

namespace engine {

class Typeface;

// A font file. A character that it lacks comes from its fallbacks, then from the default font and that one's
// fallbacks, which cover Chinese, Japanese and Korean. An authored font's file is opened when it is first needed.
class Font : public Asset {
public:
    Font() = default;
    // Throws for a file that is no font.
    explicit Font(std::string file);

    static Ref<Font> Default();
    // The full paths, sorted.
    static std::vector<std::string> SystemFiles();

    // In its own file.
    bool HasCharacter(char32_t) const;
    Typeface& OwnTypeface() const;
    // The first that has the character, or else its own.
    Typeface& TypefaceFor(char32_t) const;

    // Added to the width of each of its own letters, as a fraction of the size.
    float letterSpacing = 0;
    // As a fraction of the size. 0 leaves it to the file, whose versions may differ.
    float lineHeight = 0;
    // Texts that are laid out already keep their glyphs.
    std::vector<Ref<Font>> fallbacks;

private:
    void CollectWithFallbacks(std::vector<const Font*>&) const;

    // A full path, a path in the content folder or the file name of a font of the system.
    std::string m_file;
    mutable Typeface* m_typeface = nullptr;

    BOOST_DESCRIBE_CLASS(Font, (Asset), (letterSpacing, lineHeight, fallbacks), (), (m_file))
};

} // namespace engine
