#pragma once

#include "client/Prelude.h"
#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"

// Beside a text: a tap on <link=ADDRESS>...</link> opens that address, if it is an http or https one.
class OpenHyperlinks : public Component, public ClickHandler {
public:
    void OnPointerClick(const PointerEvent&) override;

private:
    BOOST_DESCRIBE_CLASS(OpenHyperlinks, (Component), (), (), ())
};

class SurveyButton : public Component {
public:
    void OnClick();

private:
    BOOST_DESCRIBE_CLASS(SurveyButton, (Component), (OnClick), (), ())
};
