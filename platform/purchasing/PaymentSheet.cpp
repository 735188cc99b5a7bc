/*
 * Asks for a payment in an overlay, where closing counts as cancelling unless Pay comes first.
 */
#include "platform/purchasing/PaymentSheet.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

namespace Purchasing {

using namespace engine;

REGISTER_CLASS(PaymentSheet);

Ref<PaymentSheet> PaymentSheet::Show(const std::string& price, Callback<> onPaid, Callback<> onCancelled)
{
    const Ref<PaymentSheet> sheet = Open("PaymentSheet").As<PaymentSheet>();
    sheet->price->SetText(price);
    sheet->m_onPaid = std::move(onPaid);
    sheet->onClosed = std::move(onCancelled);
    return sheet;
}

void PaymentSheet::Pay()
{
    if (IsBeingDestroyed())
        return;
    // Close runs whatever onClosed holds, so without this swap a payment would be reported as
    // cancelled.
    onClosed = m_onPaid;
    Close();
}

} // namespace Purchasing
