#include "client/spare/XPProgressBarWidget.h"

#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(XPProgressBarWidget);

void XPProgressBarWidget::MarkFields(Marks<XPProgressBarWidget>& marks)
{
    marks[&XPProgressBarWidget::animateFromPos].EmptyByDefault();
}

void XPProgressBarWidget::DoXPAddedAnimation(const GameState& gamestate, int xpAdded)
{
    AnimateGain(Values::Of(gamestate), xpAdded, animateFromPos,
                {.gainFormat = "+{0} XP", .seconds = 1, .fullBarSeconds = 5});
}
