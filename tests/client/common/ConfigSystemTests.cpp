/*
 * Looks up configurations by type, where the asset's file name is the full class name, and checks
 * which requests a kept one can answer.
 */
#include "client/common/ConfigSystem.h"
#include "engine/core/RegisterClass.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace Sample {
namespace {

struct HostConfig : VantorConfigBase {
    int port = 0;

    BOOST_DESCRIBE_CLASS(HostConfig, (VantorConfigBase), (port), (), ())
};
REGISTER_CLASS(HostConfig);

struct ProxyConfig : HostConfig {};
struct AbsentConfig : VantorConfigBase {};

TEST(ConfigSystem, FindsAnAssetByItsFullClassNameAndKeepsIt)
{
    Stage stage;
    stage.WriteContent("resources/Sample.HostConfig.asset", R"({"class": "Sample.HostConfig", "port": 80})");
    // The file is named after ProxyConfig but holds a HostConfig, which is no ProxyConfig, so the
    // request must give nothing.
    stage.WriteContent("resources/Sample.ProxyConfig.asset", R"({"class": "Sample.HostConfig"})");

    EXPECT_FALSE(ConfigSystem::GetConfig<AbsentConfig>());
    EXPECT_FALSE(ConfigSystem::GetConfig<ProxyConfig>());
    // Nothing has been kept yet that could answer for the base class; after HostConfig is loaded,
    // the same request finds it.
    EXPECT_FALSE(ConfigSystem::GetConfig<VantorConfigBase>());

    const Ref<HostConfig> config = ConfigSystem::GetConfig<HostConfig>();
    EXPECT_EQ(config->port, 80);
    EXPECT_EQ(ConfigSystem::GetConfig<HostConfig>(), config);
    EXPECT_EQ(ConfigSystem::GetConfig<VantorConfigBase>(), config);
    EXPECT_FALSE(ConfigSystem::GetConfig<ProxyConfig>());
}

} // namespace
} // namespace Sample
