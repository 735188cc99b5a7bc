#pragma once

#include "engine/assets/Instantiate.h"
#include "engine/core/Scene.h"

#include <string>
#include <string_view>

// The file form of templates, scenes and assets: JSON with comments. A template is one object, a scene is
// {"objects": [...]}, an asset is its fields and "class".
//
//     {"CardTile": {}, "size": [200, 256], "children": [
//       {"id": "frame", "look": "CardFrame", "at": "Fill"},
//       {"id": "picture", "at": "Fill", "inset": [6, 6, 6, 56], "Image": "coin"},
//       {"id": "level", "look": "Label", "at": "BottomAcross", "size": 48, "Text": {"color": "@sun"}},
//       {"id": "upgrade", "template": "Button", "at": "Bottom", "Button": "OnUpgrade",
//        "#label": {"Localiser": "CARD_UPGRADE"}}]}
//
// The keys of an object, all optional:
//     "id"         for references; unique in its file
//     "name"       by default the file's name for a template's root, else the id
//     "active", "tag", "layer", "position", "rotation" (degrees), "scale" (one number or three)
//     "template"   it is an instance of that template file, which its other keys amend
//     "look"       looks of the theme (Theme.h), with blanks between them; its other keys amend them too
//     "children"   added behind those of its template
//     "#label"     amends an object of its template, by id or by name; "#row/label" goes further down
//     "Class"      a component with its fields and "enabled", or a list of them. It amends the one that a template or
//                  look has brought. A text or number in place of the fields is the class's `kMainField`.
//                  A derived class takes the place and the fields of its base: {"look": "Small", "TimerText": {}}
//
// A rectangle is placed in what "inset" leaves of its parent:
//     "inset"      one number, [across, down] or [left, top, right, bottom]
//     "at"         Center (the default), Top, TopLeft, Left and so on; strips along the whole parent: TopAcross,
//                  CenterAcross, BottomAcross, LeftDown, CenterDown, RightDown; Fill; or fractions of the parent,
//                  [left, bottom, right, top]
//     "size"       [width, height], or one number for both. It does not count where "at" stretches
//     "offset"     moves it, +y up
//     "pivot"      what it turns and scales about, by default the point or edge that it hangs at. It moves nothing
// An object has a rectangle when one of these keys or its components asks for one, or its parent has one and "at" is
// not null.
//
// In fields:
//     "@sun", "@ink 25%"   a colour of the theme
//     "#door"              that object, or its first component that fits the field; "#" alone is the own object
//     "#door/hinge/Pin"    an object below it, as for amending
//     "#door:Button"       its component of that class; "#door:Button:1" is the second one
//     "coin"               an asset or template of the resources or a loaded bundle, by its file's name or path without
//                          extension. "Sprite:coin" names its class too, and "Bat#Grip" is a sub-asset
//     "OnUpgrade"          for an event: a call of the nearest component, here or above, that has this operation.
//                          Written out it is {"on": "#wheel", "op": "Choose", "arg": 2}, or a list of those
// A reference field that is left out binds to the object whose id is the field's name, if that lies at or below the
// component's own. For a component that is added to an instance, the template's ids count too, after the file's.
//
// A fault is logged with its file and place, and the rest is still read.
namespace engine::Templates {

inline constexpr std::string_view kExtension = ".template";

// A template made in place: `Instantiate(Templates::Parse(text))` brings a copy to life. Throws unless it is a JSON
// object.
Ref<SceneObject> Parse(std::string_view text);

// These run the before-save hooks. They throw for a reference that leads neither into the file nor to a loaded asset.
std::string Write(SceneObject& root);
std::string Write(const Scene&);
std::string Write(Asset&);

} // namespace engine::Templates
