#pragma once

#include "platform/stand_in/Overlay.h"

namespace engine {
class Text;
}

namespace Purchasing {

// The local store's own question, which says that no money is taken. Any way out but its button cancels.
class PaymentSheet final : public platform::Overlay {
public:
    static engine::Ref<PaymentSheet> Show(const std::string& price, engine::Callback<> onPaid,
                                          engine::Callback<> onCancelled);
    void Pay();

    engine::Ref<engine::Text> price;

private:
    engine::Callback<> m_onPaid;

    BOOST_DESCRIBE_CLASS(PaymentSheet, (platform::Overlay), (price, Pay), (), ())
};

} // namespace Purchasing
