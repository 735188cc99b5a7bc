#include "client/rules/core/tuning/TuningData.h"
#include "engine/base/Files.h"
#include "engine/data/JsonMapping.h"
#include "tests/client/rules/core/SameData.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

Json ShippedDocument(std::string_view name)
{
    return Json::Parse(Files::ReadText(Files::ProgramFolder() / "content/tuning" / (std::string(name) + ".json")));
}

TEST(ShippedTuning, EveryDocumentFillsItsRecordAndComesBackWhole)
{
    const Json overrides = ShippedDocument("overrides");
    TuningData tuning;
    Json shipped;
    for (std::string_view name : TuningData::DocumentNames()) {
        Json& document = shipped.Set(name, ShippedDocument(name));
        if (const Json* changes = overrides.Find(name))
            document.Merge(*changes);
        tuning.ReadDocument(name, document);
    }
    ExpectSameData(shipped, WriteJson(tuning, Dialect::Rules), "tuning");
}

TEST(ShippedTuning, TheRulesReadEveryDocumentThatIsNotMeantForOthers)
{
    const std::vector<std::string_view> documents = TuningData::DocumentNames();
    std::vector<std::string> others;
    for (const Files::Path& file : Files::List(Files::ProgramFolder() / "content/tuning")) {
        if (std::ranges::count(documents, file.stem().string()) == 0)
            others.push_back(file.stem());
    }
    EXPECT_THAT(others, testing::ElementsAre("dlc_android", "gacha", "kitrules", "overrides"));
}

} // namespace
} // namespace GameServer
