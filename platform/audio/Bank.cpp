#include "platform/audio/Bank.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace platform::audio {

using namespace engine;

namespace {

std::vector<std::string> TextsOf(const Json& list)
{
    std::vector<std::string> texts;
    for (const Json& item : list.Items())
        texts.push_back(item.AsText());
    return texts;
}

Bank::Entry ReadSound(const std::string& name, const Json& json)
try {
    const Json* bus = json.Find("bus");
    Bank::Entry sound{name, TextsOf(json.At("events")), bus ? bus->AsText() : "bus:/SoundEffects"};
    if (const Json* ducks = json.Find("ducks"))
        for (const auto& [ducked, decibels] : ducks->Members())
            sound.ducks.push_back({ducked, static_cast<float>(GainOf(decibels.AsNumber()))});

    const Score score = Score::Parse(json);
    if (const Json* parameter = json.Find("parameter"))
        sound.parameter = parameter->AsText();
    if (const Json* steps = json.Find("semitones"))
        for (const Json& semitones : steps->Items())
            sound.scores.push_back(std::make_shared<Score>(score.Transposed(static_cast<int>(semitones.AsInteger()))));
    if (sound.scores.empty())
        sound.scores.push_back(std::make_shared<Score>(score));
    if (const Json* takes = json.Find("takes"))
        for (const Json& parts : takes->Items())
            sound.scores.push_back(std::make_shared<Score>(Score::Parse(json, parts)));
    return sound;
} catch (const Error& error) {
    throw FormatError(Format("The sound '{0}' is faulty: {1}", name, error.what()));
}

} // namespace

Bank Bank::Parse(std::string_view text)
{
    const Json json = Json::ParseAuthored(text);
    Bank bank;
    if (const Json* buses = json.Find("buses"))
        bank.buses = TextsOf(*buses);
    if (const Json* sounds = json.Find("sounds"))
        for (const auto& [name, sound] : sounds->Members())
            bank.sounds.push_back(ReadSound(name, sound));
    if (const Json* lines = json.Find("lines"))
        for (const auto& [stem, takes] : lines->Members())
            for (int take = 1; take <= takes.At(0).AsInteger(); ++take)
                bank.lines.push_back({Format("{0}_{1:D2}", stem, take), takes.At(1).AsNumber()});
    return bank;
}

} // namespace platform::audio
