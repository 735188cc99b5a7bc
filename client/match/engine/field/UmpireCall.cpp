#include "client/match/engine/field/UmpireCall.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/localisation/Translations.h"
#include "engine/text/TextRenderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(UmpireCall);

namespace {

constexpr Vector3 kPlace{0, 0.2f, -0.05f};

} // namespace

void UmpireCall::Show(std::string_view term, float size, std::string_view reason)
{
    const Ref<TextRenderer> text = GetComponent<TextRenderer>();
    m_flight.Kill();
    text->SetText(reason.empty() ? Translations::Text(term)
                                 : Format("{0}\n<size=60%>{1}", Translations::Text(term), Translations::Text(reason)));
    text->color = Colors::kWhite;
    text->SetEnabled(true);
    GetTransform()->SetPosition(kPlace);
    GetTransform()->SetLocalScale({});
    m_flight = Tweens::NewSequence()
                   .Append(Tweens::Scale(GetTransform(), size, 0.25f).With(Ease::OutBack))
                   .Join(Tweens::Move(GetTransform(), Axes::Y(0.15f), kShownSeconds).By().With(Ease::OutCirc))
                   .Insert(1, Tweens::Fade(text, 0, 0.3f))
                   .OnComplete([text] { text->SetEnabled(false); });
}
