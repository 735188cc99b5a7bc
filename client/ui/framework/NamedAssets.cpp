/*
 * Looks in the resources for a name with a '#', and in the asset bundles for other names or when
 * no part matches.
 */
#include "client/ui/framework/NamedAssets.h"

#include "client/startup/AssetBundleLoader.h"
#include "engine/assets/Resources.h"

Ref<Object> LoadNamed(std::string_view name, const AssetKind& kind)
{
    if (name.empty())
        return nullptr;
    // In "BatColors#maple_bat" the mark is at 9, which leaves "BatColors" as the file and
    // "maple_bat" as the part.
    if (const size_t mark = name.find('#'); mark != std::string_view::npos)
        for (const Ref<Object>& part : Resources::FindAll(name.substr(0, mark), kind))
            if (part->Name() == name.substr(mark + 1))
                return part;
    return AssetBundleLoader::Load(name, kind);
}
