#include "client/startup/LoadingTips.h"

#include "client/session/Tuning.h"
#include "client/startup/LoadingScreenTuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(LoadingTipContent);
REGISTER_CLASS(LoadingTipPopupScreen);
REGISTER_CLASS(LoadingTipInfoButton);

void LoadingTipContent::SetContent(std::string_view text)
{
    if (description)
        description->SetText(text);
}

void LoadingTipPopupScreen::Show(std::string_view loadingTipTemplateName)
{
    const int tipIndex = Tuning::loadingScreens()->GetLoadingScreenIndexByName(loadingTipTemplateName);
    if (tipIndex < 0)
        throw LookupError(Format("There is no loading tip \"{0}\"", loadingTipTemplateName));
    Show(tipIndex);
}

void LoadingTipPopupScreen::Show(int tipIndex)
{
    if (const Ref<LoadingTipPopupScreen> popup = Open())
        popup->StartRoutine(popup->SetupScreen(tipIndex));
}

Routine LoadingTipPopupScreen::SetupScreen(int tipIndex)
{
    // A panel that is caught growing would take that size for its full one.
    const Ref<Transform> panel = tipContentParent->Owner()->Parent()->GetTransform();
    Tweens::CompleteAll(panel);
    Tweens::Scale(panel, 0, 0.4f).From().With(Ease::OutBack);

    const Ref<LoadingScreenTuning> tips = Tuning::loadingScreens();
    const AssetRequest request = tips->Load(tipIndex);
    co_await request;
    RemoveTip();
    m_loadingScreenInstance = Instantiate(request.Result<SceneObject>(), tipContentParent->Owner());
    m_loadingScreenInstance->GetComponent<LoadingTipContent>()->SetContent(tips->GetTipDescriptionText(tipIndex));
}

void LoadingTipPopupScreen::OnClose()
{
    GamePopup::OnClose();
    RemoveTip();
}

void LoadingTipPopupScreen::RemoveTip()
{
    if (m_loadingScreenInstance)
        m_loadingScreenInstance->Destroy();
}

void LoadingTipInfoButton::OnStart()
{
    GetComponent<Button>()->onClick.Add(this, [this] { LoadingTipPopupScreen::Show(loadingTip); });
}
