#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/modes/EventEntry.h"

class DynamicImage;
class OverrideShader;
class TimerText;

namespace engine {
class Text;
}

// A large tile that follows a schedule, once a second while its screen is open, and that may be locked.
class ScheduledTile : public GameMenuWidget {
public:
    static void MarkFields(Marks<ScheduledTile>&);

protected:
    virtual void UpdateWidget() = 0;

    void ShowTime(TimeSpan, std::string_view formatTerm) const;
    void ShowComingSoon() const;
    void ShowLock(bool isLocked, bool isGrey, const std::string& term, const std::string& text) const;
    // One image for each term, whose text names its sprite.
    void ShowRewards(const std::vector<std::string>& terms) const;
    static void PlayLockedSound();
    static void ExplainLock(std::string_view term, int matchesToPlay);

    Ref<DynamicImage> m_gameModeIcon;

private:
    void OnOpen() override { OnRefresh(); }
    void OnRefresh() override;
    void OnClose() override { m_updateRoutine.Stop(); }
    Routine KeepUpdating();

    Ref<TimerText> m_timerText;
    Ref<OverrideShader> m_overrideShader;
    Ref<SceneObject> m_modeLocked;
    Ref<Text> m_modeLockedText;
    // Explains team XP.
    Ref<SceneObject> m_lockInfoButton;
    // Shows that a tap leads on, as the whole tile's does.
    Ref<SceneObject> m_goButton;
    std::vector<Ref<DynamicImage>> m_rewardImages;
    RoutineHandle m_updateRoutine;

    BOOST_DESCRIBE_CLASS(ScheduledTile, (GameMenuWidget), (), (m_gameModeIcon),
                         (m_timerText, m_overrideShader, m_modeLocked, m_modeLockedText, m_lockInfoButton, m_goButton,
                          m_rewardImages))
};

// The event that is running, or else the next one: the template EventPage.
class SpecialGameEventButtonWidget : public ScheduledTile {
public:
    virtual void _OnClick();
    void DEBUG_LoadBossHunt();

    static void MarkFields(Marks<SpecialGameEventButtonWidget>&);

protected:
    void UpdateWidget() override;
    void ShowUpcomingEvent();
    // For a tap that leads nowhere.
    void Refuse() const;

    GameServer::OpEventInfo m_event;
    EventEntry::Lock m_lock;
    bool m_waitingForNextEvent = false;

private:
    void ShowActiveEvent();
    void ShowSeasonTime() const;
    void UpdateVisualData() const;
    void ShowVisual(const std::string& bannerTerm, const std::string& fluff, const std::vector<std::string>& rewards,
                    const std::vector<std::string>& bats) const;

    Ref<Text> m_fluffText;
    std::vector<Ref<DynamicImage>> m_batImages;
    std::vector<Ref<Text>> m_batNames;
    Ref<SceneObject> m_clanEventLogo;
    Ref<SceneObject> m_debugButton;
    bool m_skipEventUnlockPopup = false;
    bool m_noEventActive = true;

    BOOST_DESCRIBE_CLASS(SpecialGameEventButtonWidget, (ScheduledTile), (_OnClick, DEBUG_LoadBossHunt), (),
                         (m_fluffText, m_batImages, m_batNames, m_clanEventLogo, m_debugButton, m_skipEventUnlockPopup))
};

// The next event, while another is running: the template ComingSoonTile.
class SpecialGameEventComingSoonButtonWidget : public SpecialGameEventButtonWidget {
public:
    void _OnClick() override { Refuse(); }

private:
    void UpdateWidget() override;

    Ref<SceneObject> m_activeButtonDisplay;

    BOOST_DESCRIBE_CLASS(SpecialGameEventComingSoonButtonWidget, (SpecialGameEventButtonWidget), (), (),
                         (m_activeButtonDisplay))
};

// The rotating game mode: the template GameModePage.
class SpecialGameModeButtonWidget : public ScheduledTile {
public:
    void OnEventPlayButton();

private:
    void UpdateWidget() override;
    void UpdateRewardCards(const std::string& key) const;
    static std::string LockText();

    BOOST_DESCRIBE_CLASS(SpecialGameModeButtonWidget, (ScheduledTile), (OnEventPlayButton), (), ())
};
