#include "client/ui/framework/InGameNotification.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(InGameNotification);

namespace {

constexpr float kSlideSeconds = 1;
constexpr float kStaySeconds = 2;

Ref<InGameNotification> s_instance;

} // namespace

void InGameNotification::OnWake()
{
    s_instance = this;
    Owner()->SetActive(false);
}

void InGameNotification::TryNotify(const std::string& text)
{
    if (s_instance)
        s_instance->Notify(text);
}

void InGameNotification::Notify(const std::string& text)
{
    Owner()->SetActive(true);
    m_messages.push_back(text);
}

void InGameNotification::OnUpdate()
{
    if (m_sequence.IsPlaying())
        return;
    if (m_messages.empty())
        return Owner()->SetActive(false);

    m_label->SetText(m_messages.front());
    m_messages.pop_front();
    m_bubble->SetAnchoredPosition(m_hideLocation->AnchoredPosition());
    m_sequence = Tweens::NewSequence()
                     .Append(Tweens::MoveAnchored(m_bubble, m_showLocation->AnchoredPosition(), kSlideSeconds))
                     .Wait(kStaySeconds)
                     .Append(Tweens::MoveAnchored(m_bubble, m_hideLocation->AnchoredPosition(), kSlideSeconds));
}
