/*
 * Registers the sample classes and keeps one journal for the process, to which probes add and
 * which TakeJournal empties as it returns it.
 */
#include "tests/engine/assets/Samples.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

namespace engine {

REGISTER_CLASS(Prices);
REGISTER_CLASS(Probe);
REGISTER_CLASS(Panel);

namespace {

std::vector<std::string> s_journal;
// Notes left over from one test would otherwise stand before those that the next one expects.
const StartupHook kClearJournal{StartupHook::Reset, [] { s_journal.clear(); }};

} // namespace

void Prices::OnLoaded()
{
    // A repeated key ends the loop with an error; the rows before it stay.
    for (const Row& row : rows)
        byKey.Add(row.key, row.price);
}

void Probe::OnWake()
{
    positionAtWake = GetTransform()->Position();
    Note("wake");
}

void Probe::Note(const std::string& hook) const
{
    s_journal.push_back(hook + " " + Name());
}

std::vector<std::string> TakeJournal()
{
    return std::exchange(s_journal, {});
}

} // namespace engine
