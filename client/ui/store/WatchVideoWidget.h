/*
 * Declares a scene component with one method, which takes a button state, and describes no fields
 * to reflection.
 */
#pragma once

#include "client/common/NotYetBuilt.h"
#include "engine/core/Component.h"

// Offers energy for a video.
class WatchVideoWidget : public Component {
public:
    void VideoButtonStateHelper(bool /*show*/) { NotYetBuilt("WatchVideoWidget.VideoButtonStateHelper"); }

    BOOST_DESCRIBE_CLASS(WatchVideoWidget, (Component), (), (), ())
};
