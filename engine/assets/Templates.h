#pragma once

#include "engine/assets/Instantiate.h"
#include "engine/core/Scene.h"

#include <string>
#include <string_view>

// The file form of templates, scenes and assets. A template is one object, a scene is {"objects": [...]}:
//
//     {"id": "door", "name": "Door", "active": true, "tag": "", "layer": 0,
//      "position": [0, 0, 0], "rotation": [0, 0, 0], "scale": [1, 1, 1],
//      "rect": {"min": [0.5, 0.5], "max": [0.5, 0.5], "pivot": [0.5, 0.5], "position": [0, 0], "size": [100, 100]},
//      "components": [{"class": "Door", "enabled": true, "width": 2}],
//      "children": [...]}
//
// Every key may be absent. The rotation is in degrees. An object has a rectangle transform when it has "rect", when one
// of its components needs one, or when its parent has one; "rect": null gives it a plain one.
//
// With "template": "Row" an object is an instance of that template file, and its other keys amend it: a component
// amends the one of its class and a child the one of its name, or else they are added.
//
// References:
//     "#door"             the object, or its first component that fits the field
//     "#door/Hinge/Pin"   an object below it, by names
//     "#door:Button"      its component of that class; "#door:Button:1" is the second one
//     "Sprite:Logo"       an asset of the resources or a loaded bundle, by its file's name or extensionless path;
//                         "Mesh:Bat#Grip" is a sub-asset, "SceneObject:Row" a template, "RowWidget:Row" its component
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
