#include "client/ui/social/AccountRecoveryDialog.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"

REGISTER_CLASS(AccountRecoveryDialog);

void AccountRecoveryDialog::UpdateScreenDisplay(Callback<> onLikedTeamListPopulated, Callback<bool>, bool,
                                                Ref<SceneObject>)
{
    NotYetBuilt("AccountRecoveryDialog.UpdateScreenDisplay");
    onLikedTeamListPopulated();
}

void AccountRecoveryDialog::OnUpdate()
{
    if (Input::WentDown(Key::Escape))
        OnCloseButtonClicked();
}
