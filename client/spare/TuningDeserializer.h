#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

// Reads a document whose class the caller knows. TuningData::ReadDocument reads one by its name.
template<class Document>
struct TuningDeserializer {
    Section<Document> data;

    void Call(std::string_view text) { FromJsonObject(Json::Parse(text)); }
    void FromJsonObject(const Json& object) { data = ReadJson<Section<Document>>(object, Dialect::Rules); }
};

} // namespace GameServer
