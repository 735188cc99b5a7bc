#include "engine/assets/AssetFormat.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/Theme.h"
#include "engine/base/Error.h"
#include "engine/core/Engine.h"
#include "engine/data/Json.h"
#include "engine/render/Sprite.h"
#include "engine/render/VectorArt.h"

// An ".svg" file is a sprite. A ".recipes" file makes many sprites of few drawings; each is found by its own name:
//
//     {"keys": {"main": "#2B8CFE", "skin": "#F5B98C"},
//      "palettes": {"tanned": {"skin": "#DB9A66"}},
//      "sprites": {
//        "coach": {"layers": ["body", "head"], "palettes": ["tanned"], "main": "@coral"},
//        "frame": {"layers": ["plate"], "border": [24, 24, 24, 24]}}}
//
// The keys name the colours in which the drawings paint what can be recoloured. Layers are other vector sprites, from
// the bottom up.
namespace engine {

namespace {

void LoadDrawing(const AssetFile& file)
{
    file.contents.push_back(CreateAsset<Sprite>(VectorArt(std::string(AsText(file.bytes)))));
}

std::vector<std::string> ListRecipes(ByteView bytes)
{
    const Json book = Json::ParseAuthored(AsText(bytes));
    std::vector<std::string> names;
    for (const auto& [name, recipe] : book.At("sprites").Members())
        names.push_back(name);
    return names;
}

VectorArt Layer(const Json& name)
{
    const Ref<Sprite> sprite = Service<AssetLibrary>().Resolve("Sprite:" + name.AsText()).As<Sprite>();
    if (!sprite->Art())
        throw FormatError("The layer \"" + name.AsText() + "\" is no vector picture.");
    return *sprite->Art();
}

VectorArt Stacked(const Json& layers)
{
    VectorArt art = Layer(layers.At(0));
    for (const Json& name : std::span(layers.Items()).subspan(1))
        art.AddOnTop(Layer(name));
    return art;
}

Vector4 ReadBorder(const Json& sides)
{
    const auto side = [&](size_t index) { return static_cast<float>(sides.At(index).AsNumber()); };
    return {side(0), side(1), side(2), side(3)};
}

void LoadRecipe(const AssetFile& file)
{
    const Json book = Json::ParseAuthored(AsText(file.bytes));
    const Json& recipe = book.At("sprites").At(file.name);
    VectorArt art = Stacked(recipe.At("layers"));
    const auto paint = [&](const std::string& key, const Json& color) {
        art.SetColor(key, {Color::Parse(book.At("keys").At(key).AsText()), Theme::ColorOf(color.AsText())});
    };

    Vector4 border;
    for (const auto& [key, value] : recipe.Members()) {
        if (key == "palettes") {
            for (const Json& palette : value.Items())
                for (const auto& [paletteKey, color] : book.At("palettes").At(palette.AsText()).Members())
                    paint(paletteKey, color);
        } else if (key == "border") {
            border = ReadBorder(value);
        } else if (key != "layers") {
            paint(key, value);
        }
    }

    const Ref<Sprite> sprite = CreateAsset<Sprite>(std::move(art));
    sprite->border = border;
    file.contents.push_back(sprite);
}

const AssetFormat kVectorFormats[] = {{".svg", &LoadDrawing}, {".recipes", &LoadRecipe, &ListRecipes}};

} // namespace

} // namespace engine
