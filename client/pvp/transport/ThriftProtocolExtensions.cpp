#include "client/pvp/transport/ThriftProtocolExtensions.h"

#include "client/session/GameSettings.h"
#include "engine/base/Crypto.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

namespace Pvp::Net::ThriftProtocolExtensions {

using namespace apache::thrift::protocol;
using platform::ReadI32;

namespace {

template<class Item>
struct ListKind {
    TType type;
    std::string_view name;
    uint32_t (Protocol::*read)(Item&);
};

template<class Item, class Write>
void WriteList(Protocol& protocol, TType type, const std::vector<Item>& items, Write write)
{
    protocol.writeListBegin(type, static_cast<uint32_t>(items.size()));
    for (const Item& item : items)
        (protocol.*write)(item);
    protocol.writeListEnd();
}

template<class Item>
std::vector<Item> ReadList(Protocol& protocol, const ListKind<Item>& kind, int capacity = INT32_MAX)
{
    // Not readListBegin, which multiplies by the count and looks the type up before anyone has checked them.
    int8_t type = 0;
    protocol.readByte(type);
    const int32_t count = ReadI32(protocol);
    if (count < 0)
        throw TProtocolException(TProtocolException::NEGATIVE_SIZE);
    if (type != kind.type)
        throw TProtocolException(TProtocolException::INVALID_DATA, Format("expected {0} data type", kind.name));
    if (count > capacity)
        throw TProtocolException(TProtocolException::SIZE_LIMIT, Format("exceeds capacity ({0})", capacity));

    std::vector<Item> items;
    while (std::ssize(items) < count)
        (protocol.*kind.read)(items.emplace_back());
    return items;
}

float ReadFloat(Protocol& protocol)
{
    double value = 0;
    protocol.readDouble(value);
    if (!(std::abs(value) <= FLT_MAX))
        throw TProtocolException(TProtocolException::INVALID_DATA, "expected a finite number");
    return static_cast<float>(value);
}

std::string WithHyphens(std::string digits)
{
    for (const size_t place : {20, 16, 12, 8})
        digits.insert(place, 1, '-');
    return digits;
}

} // namespace

void WriteSelectPitchArgs(Protocol& protocol, const SelectPitchArgs& args)
{
    protocol.writeI32(args.PitchIndex);
}

SelectPitchArgs ReadSelectPitchArgs(Protocol& protocol)
{
    return {ReadI32(protocol)};
}

void WriteVector(Protocol& protocol, Vector3 vector)
{
    for (const float component : {vector.x, vector.y, vector.z})
        protocol.writeDouble(component);
}

Vector3 ReadVector(Protocol& protocol)
{
    return {ReadFloat(protocol), ReadFloat(protocol), ReadFloat(protocol)};
}

void WriteHitResultArgs(Protocol& protocol, const HitResultArgs& hit)
{
    WriteVector(protocol, hit.HitPos);
    WriteVector(protocol, hit.ReturnDir);
}

HitResultArgs ReadHitResultArgs(Protocol& protocol)
{
    return {ReadVector(protocol), ReadVector(protocol)};
}

void WriteSemiHitResultArgs(Protocol& protocol, const std::optional<HitResultArgs>& hit)
{
    protocol.writeBool(hit.has_value());
    if (hit)
        WriteHitResultArgs(protocol, *hit);
}

std::optional<HitResultArgs> ReadSemiHitResultArgs(Protocol& protocol)
{
    bool isPresent = false;
    protocol.readBool(isPresent);
    return isPresent ? std::optional(ReadHitResultArgs(protocol)) : std::nullopt;
}

void WriteSwingResultsArgs(Protocol& protocol, const SwingResultsArgs& args)
{
    std::vector<int64_t> ticks;
    for (const TimeSpan event : args.Events)
        ticks.push_back(event.Ticks());
    WriteSemiHitResultArgs(protocol, args.Hit);
    WriteI64List(protocol, ticks);
}

SwingResultsArgs ReadSwingResultsArgs(Protocol& protocol)
{
    SwingResultsArgs args{ReadSemiHitResultArgs(protocol)};
    for (const int64_t ticks : ReadI64List(protocol, GameSettings::Settings().PvpClientConfig().AttackerSwingLimit))
        args.Events.push_back(TimeSpan::FromTicks(ticks));
    return args;
}

void WriteI64List(Protocol& protocol, const std::vector<int64_t>& items)
{
    WriteList(protocol, T_I64, items, &Protocol::writeI64);
}

std::vector<int64_t> ReadI64List(Protocol& protocol, int capacity)
{
    return ReadList<int64_t>(protocol, {T_I64, "I64", &Protocol::readI64}, capacity);
}

void WriteI32List(Protocol& protocol, const std::vector<int32_t>& items)
{
    WriteList(protocol, T_I32, items, &Protocol::writeI32);
}

std::vector<int32_t> ReadI32List(Protocol& protocol)
{
    return ReadList<int32_t>(protocol, {T_I32, "I32", &Protocol::readI32});
}

void WriteStringList(Protocol& protocol, const std::vector<std::string>& items)
{
    WriteList(protocol, T_STRING, items, &Protocol::writeString);
}

std::vector<std::string> ReadStringList(Protocol& protocol)
{
    return ReadList<std::string>(protocol, {T_STRING, "String", &Protocol::readString});
}

void WriteStringGuid(Protocol& protocol, const Guid& guid)
{
    protocol.writeString(WithHyphens(Crypto::ToHex(guid)));
}

Guid ReadStringGuid(Protocol& protocol)
{
    std::string text = Trim(platform::ReadString(protocol));
    if ((text.starts_with('{') && text.ends_with('}')) || (text.starts_with('(') && text.ends_with(')')))
        text = text.substr(1, text.size() - 2);

    Guid guid{};
    const std::string digits = Replace(text, "-", "");
    if (digits.size() != 2 * guid.size() || (text != digits && text != WithHyphens(digits)))
        throw FormatError(Format("\"{0}\" is no GUID.", text));
    std::ranges::copy(Crypto::FromHex(digits), guid.begin());
    return guid;
}

} // namespace Pvp::Net::ThriftProtocolExtensions
