#include "client/common/rendering/OutlineWidthSetter.h"

#include "engine/core/RegisterClass.h"
#include "engine/render/Shader.h"

REGISTER_CLASS(OutlineWidthSetter);

void OutlineWidthSetter::OnBeforeImage()
{
    GlobalShaderValues().SetFloat(Shader::kOutlineWidth, OutlineWidth);
}
