#pragma once

#include "client/common/Singleton.h"

class Menu;

// Walks a new player through the menus, opening one after another, and leaves open to the finger only what each is for.
// The rules say who is in the walk; for all others it switches itself off.
class AreaBlockingScreen : public Singleton<AreaBlockingScreen> {
public:
    struct BlockingScreen {
        // The class that is on top at this step, or "Back" for a step that closes the one before.
        std::string ScreenName;
        bool IsCheckpoint = false;
        bool Skippable = false;
        std::optional<std::string> NamedState;
    };

    static constexpr int kNotInWalk = -1;

    // While a step shows, the back key does nothing.
    static inline bool isVisible = false;

    AreaBlockingScreen();

    // From that step on, after a moment.
    void Begin(int step);
    void Close();
    void Skip();
    void ExitBlockingTutorial() { Skip(); }
    void AbortFlow(Ref<Menu>) {}
    void Day1GoalPressed() { RecordNextCheckpoint(); }
    // -1 for none.
    int GetNamedStateIndex(std::string_view state) const;

    std::vector<BlockingScreen> Screens;

private:
    void OnAwake() override { StartRoutine(WaitForRegistry()); }
    void OnUpdate() override;
    void OnDisable() override { Close(); }

    Routine WaitForRegistry();
    Routine Initialize();
    std::optional<int> StepOf(const Menu& top) const;
    Routine AdvanceScreen(int screenIndex, Ref<Menu> newMenu);
    void End();

    void SwapButtonEnabled();
    void BatSwapPressed(const std::string& batId);
    void RecordNextCheckpoint();

    int m_currentStep = kNotInWalk;
    Ref<Menu> m_previousMenu;
    bool m_hasInitialized = false;
    bool m_batSwapped = false;
    bool m_isAdvancing = false;

    BOOST_DESCRIBE_CLASS(AreaBlockingScreen, (Singleton<AreaBlockingScreen>), (Day1GoalPressed), (), ())
};
