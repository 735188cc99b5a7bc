/*
 * Finds tuning documents by name through the type table of TuningData, so a new described member
 * needs no code here.
 */
#include "client/rules/core/tuning/TuningData.h"

#include "engine/base/Error.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

namespace {

const RecordType& Documents()
{
    return TypeOf<TuningData>().As<RecordType>();
}

} // namespace

std::vector<std::string_view> TuningData::DocumentNames()
{
    std::vector<std::string_view> names;
    for (const RecordField& field : Documents().fields)
        names.push_back(field.name);
    return names;
}

void TuningData::ReadDocument(std::string_view name, const Json& document)
{
    const RecordField* field = Documents().FindField(name);
    if (!field)
        throw LookupError("There is no tuning document '" + std::string(name) + "'.");

    try {
        if (!document.IsObject())
            document.ThrowExpected("an object");
        // Reading goes into a copy that replaces this object only once it has succeeded, so a
        // document that fails halfway leaves no mixed state.
        TuningData withDocument = *this;
        ReadValue(document, *field->type, field->In(&withDocument), Dialect::Rules);
        *this = std::move(withDocument);
    } catch (const FormatError& error) {
        throw FormatError(std::string(name) + ": " + error.what());
    }
}

} // namespace GameServer
