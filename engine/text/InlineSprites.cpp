#include "engine/text/InlineSprites.h"

#include "engine/assets/Resources.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(InlineSprites);

namespace {

struct NoInlineSprites {
    Ref<InlineSprites> empty = CreateAsset<InlineSprites>();
};

} // namespace

Ref<InlineSprites> InlineSprites::Default()
{
    const Ref<InlineSprites> authored = Resources::Find<InlineSprites>("InlineSprites");
    return authored ? authored : Service<NoInlineSprites>().empty;
}

Ref<Sprite> InlineSprites::Find(std::string_view key) const
{
    if (const std::optional<uint32_t> index = TryParseNumber<uint32_t>(key))
        return *index < sprites.size() ? sprites[*index] : nullptr;
    for (const Ref<Sprite>& sprite : sprites) {
        if (sprite && sprite->Name() == key)
            return sprite;
    }
    return Resources::Find<Sprite>(key);
}

} // namespace engine
