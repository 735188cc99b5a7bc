/*
 * Shows its object only for a count above 0, and writes the number into the text if there is one.
 */
#include "client/ui/framework/widgets/PipWidget.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PipWidget);
REGISTER_CLASS(BadgeManager);

void PipWidget::MarkFields(Marks<PipWidget>& marks)
{
    marks[&PipWidget::countText].EmptyByDefault();
}

void PipWidget::Setup(int64_t count)
{
    Owner()->SetActive(count > 0);
    if (countText)
        countText->SetText(ToText(count));
}
