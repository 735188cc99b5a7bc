#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/render/Texture.h"

// Shows the whole screen a little late, by a delay that it draws once.
class DelayedDisplay : public Component {
public:
    // How many pictures it keeps.
    int BufferSize() const { return static_cast<int>(m_frames.size()); }

    float delayMax = 0.099f;
    float delayMin = 0.048f;

private:
    struct Frame {
        Ref<Texture> texture;
        double recordedTime = 0;
    };

    void OnWake() override;
    void OnDestroy() override;
    Routine Render();
    static void Record(Frame&);
    // The newest slot from before that time, but never one from before the slot that was shown last.
    int SlotToShow(int captured, int shownLast, double before) const;

    std::vector<Frame> m_frames;

    BOOST_DESCRIBE_CLASS(DelayedDisplay, (Component), (delayMax, delayMin), (), ())
};
