#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;

namespace engine {
class Particles;
}

class AnnouncementBase : public GameMenuBase, public IHideBackButton {
public:
    void OnTapped();
    void OnBackPressed() override {}

protected:
    // Begins anew while it runs.
    void Present(const FMODEventWrapper& stinger);
    // What the rules have to remember, once the player taps it away.
    virtual void NoteSeen() {}

    Ref<DynamicImageSlamPresentation> m_presentation;
    Callback<> m_onCloseCallback;

private:
    Routine SlamIn(FMODEventWrapper stinger);

    Ref<Transform> m_modeInfoPanel;
    Ref<Transform> m_tapToContinueText;
    Ref<Particles> m_confetti;

    RoutineHandle m_presenting;
    bool m_isPresenting = false;

    BOOST_DESCRIBE_CLASS(AnnouncementBase, (GameMenuBase), (OnTapped), (m_presentation),
                         (m_modeInfoPanel, m_tapToContinueText, m_confetti))
};

// A screen T that tells what is open to the player, on the template "Announcement". Only a tap after the presentation
// closes it.
template<class T>
class Announcement : public MenuOf<T, AnnouncementBase> {
public:
    // Runs once. Ignored while the screen does not exist.
    static void SetOnCloseCallback(const Callback<>& callback)
    {
        if (const Ref<T> screen = Announcement::Instance())
            screen->m_onCloseCallback = callback;
    }

private:
    BOOST_DESCRIBE_CLASS(Announcement, (AnnouncementBase), (), (), ())
};

extern template const engine::Type& engine::TypeOf<AnnouncementBase>();
