#include "client/common/ConfigSystem.h"

#include "engine/assets/Resources.h"
#include "engine/base/TypeName.h"
#include "engine/core/Engine.h"

#include <vector>

namespace {

struct Configurations {
    std::vector<Ref<VantorConfigBase>> loaded;
};

} // namespace

Ref<VantorConfigBase> ConfigSystem::FindOrLoad(const std::type_info& type, bool (*isWanted)(const VantorConfigBase*))
{
    std::vector<Ref<VantorConfigBase>>& loaded = Service<Configurations>().loaded;
    for (const Ref<VantorConfigBase>& config : loaded)
        if (isWanted(config.Get()))
            return config;

    const Ref<VantorConfigBase> config = Resources::Load<VantorConfigBase>(TypeName(type));
    if (!isWanted(config.Get()))
        return {};
    loaded.push_back(config);
    return config;
}
