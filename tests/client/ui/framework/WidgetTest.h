#pragma once

#include "client/Prelude.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Templates.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/RectTransform.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

// A canvas of 1080 × 1920 with the shipped pieces.
class WidgetTest : public testing::Test {
protected:
    WidgetTest() { stage.Add<EventSystem>(); }

    // Puts the object on the canvas, and answers the first T in it.
    template<class T = RectTransform>
    Ref<T> Show(std::string_view object)
    {
        return Instantiate(Templates::Parse(object), canvas)->GetComponentInChildren<T>(Inactive::Include);
    }

    template<class T = RectTransform>
    Ref<T> Find(std::string_view path) const
    {
        return canvas->FindChild(path)->GetComponent<T>();
    }

    Stage stage{Stage::Content::Shipped};
    Ref<SceneObject> canvas = Instantiate(Templates::Parse(R"({"name": "Canvas", "look": "Canvas"})"));
};

using Texts = std::vector<std::string>;
