#pragma once

#include "client/Prelude.h"
#include "client/pvp/transport/PayloadTypes.h"
#include "platform/wire/ScratchProtocol.h"

#include <array>

// A payload is bare values one after the other, so both sides must keep to exactly this order. A reader throws the
// protocol's own errors, and takes no storage on the word of a count.
namespace Pvp::Net::ThriftProtocolExtensions {

using platform::Protocol;
using Guid = std::array<uint8_t, 16>;

void WriteSelectPitchArgs(Protocol&, const SelectPitchArgs&);
SelectPitchArgs ReadSelectPitchArgs(Protocol&);

// As three doubles. Reading refuses what is no finite float, since it would go on into the ball's flight.
void WriteVector(Protocol&, Vector3);
Vector3 ReadVector(Protocol&);

void WriteHitResultArgs(Protocol&, const HitResultArgs&);
HitResultArgs ReadHitResultArgs(Protocol&);

void WriteSemiHitResultArgs(Protocol&, const std::optional<HitResultArgs>&);
std::optional<HitResultArgs> ReadSemiHitResultArgs(Protocol&);

// Reading takes as many events as the game's settings allow swings.
void WriteSwingResultsArgs(Protocol&, const SwingResultsArgs&);
SwingResultsArgs ReadSwingResultsArgs(Protocol&);

void WriteI64List(Protocol&, const std::vector<int64_t>&);
std::vector<int64_t> ReadI64List(Protocol&, int capacity);

void WriteI32List(Protocol&, const std::vector<int32_t>&);
std::vector<int32_t> ReadI32List(Protocol&);

void WriteStringList(Protocol&, const std::vector<std::string>&);
std::vector<std::string> ReadStringList(Protocol&);

// Reading also takes the digits without hyphens, and in braces or parentheses; anything else is a FormatError.
void WriteStringGuid(Protocol&, const Guid&);
Guid ReadStringGuid(Protocol&);

} // namespace Pvp::Net::ThriftProtocolExtensions
