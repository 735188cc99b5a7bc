#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "platform/audio/Score.h"

namespace platform::audio {

namespace {

struct Numbered {
    std::string_view name;
    int number;
};

// General MIDI's programs, counted from 0.
constexpr Numbered kPrograms[] = {
    {"ElectricPiano", 4}, {"Celesta", 8},      {"Vibraphone", 11}, {"Marimba", 12},      {"Xylophone", 13},
    {"Organ", 16},        {"ChurchOrgan", 19}, {"Guitar", 24},     {"Bass", 32},         {"Pizzicato", 45},
    {"Harp", 46},         {"Timpani", 47},     {"Strings", 48},    {"Choir", 52},        {"OrchestraHit", 55},
    {"Trumpet", 56},      {"Trombone", 57},    {"Tuba", 58},       {"MutedTrumpet", 59}, {"Horns", 60},
    {"Brass", 61},        {"Bassoon", 70},     {"Clarinet", 71},   {"Ocarina", 79},      {"WoodBlock", 115},
    {"Taiko", 116},       {"Surf", 122},       {"Applause", 126},  {"Shot", 127},        {"ReverseCymbal", 119},
};

// The keys of its drum kit.
constexpr Numbered kDrums[] = {
    {"Kick", 36}, {"Stick", 37}, {"Snare", 38},      {"Clap", 39},   {"HiHat", 42},
    {"Tom", 45},  {"Crash", 49}, {"Tambourine", 54}, {"Shaker", 69}, {"Triangle", 81},
};

} // namespace

Score::Instrument Score::Instrument::Named(std::string_view name)
{
    for (const Numbered& program : kPrograms)
        if (program.name == name)
            return {.program = program.number};
    for (const Numbered& drum : kDrums)
        if (drum.name == name)
            return {.drum = drum.number};
    throw engine::LookupError(engine::Format("There is no instrument '{0}'", name));
}

} // namespace platform::audio
