#include "engine/motion/Echo.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Box.h"
#include "engine/ui/Image.h"

namespace engine {

REGISTER_CLASS(Echo);

void Echo::MarkFields(Marks<Echo>& marks)
{
    marks[&Echo::colorOf].EmptyByDefault();
    marks[&Echo::shadeOf].EmptyByDefault();
    marks[&Echo::textOf].EmptyByDefault();
    marks[&Echo::spriteOf].EmptyByDefault();
}

void Echo::OnLateUpdate()
{
    if (colorOf)
        GetComponent<Graphic>()->SetColor(colorOf->GetColor());
    if (shadeOf)
        GetComponent<Graphic>()->SetColor(shadeOf->LipColor());
    if (textOf)
        GetComponent<Text>()->SetText(textOf->GetText());
    if (spriteOf)
        GetComponent<Image>()->SetSprite(spriteOf->ShownSprite());
}

} // namespace engine
