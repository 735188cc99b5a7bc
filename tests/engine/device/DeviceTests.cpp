#include "engine/base/TemporaryFolder.h"
#include "engine/device/Device.h"
#include "engine/device/Folders.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

std::string IdOfARun(const TemporaryFolder& data, std::optional<int32_t> seed = {})
{
    const Engine engine({.dataFolder = data.Path(), .seed = seed});
    const std::string id = Device::UniqueId();
    Folders::Delete(Folders::Private());
    return id;
}

TEST(Device, TheIdBelongsToTheDataFolder)
{
    const TemporaryFolder one, other;
    const std::string id = IdOfARun(one);
    EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]{32}"));
    EXPECT_EQ(IdOfARun(one), id);
    EXPECT_EQ(IdOfARun(one, 7), id);
    EXPECT_NE(IdOfARun(other), id);
}

TEST(Device, SeededRunsMakeTheSameId)
{
    EXPECT_EQ(IdOfARun({}, 7), IdOfARun({}, 7));
    EXPECT_NE(IdOfARun({}, 7), IdOfARun({}, 8));
}

} // namespace
} // namespace engine
