#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

// Covers the game while it waits for the backend, until Hide. The player cannot close it.
class LoadingScreen : public GamePopup<LoadingScreen>, public IOutlastAbsence {
public:
    static void Show(const std::string& title, bool opaqueBackground);
    // Hides itself after the time and then calls back, unless it was hidden before.
    static void Show(const std::string& title, float duration, const Callback<>& callback, bool opaqueBackground);
    // Two waits may share it, and the first answer takes it away.
    static void Hide();
    static bool IsShowing();

    void OnBackPressed() override {}
    void OnCloseButtonClicked() override {}
    void OnOkButtonClicked() override {}

private:
    CallbackId m_timer;

    Ref<Text> m_titleText;
    Ref<Graphic> m_opacityImage;
    float m_defaultBackgroundOpacity = 0.75f;

    BOOST_DESCRIBE_CLASS(LoadingScreen, (GamePopup), (), (), (m_titleText, m_opacityImage, m_defaultBackgroundOpacity))
};
