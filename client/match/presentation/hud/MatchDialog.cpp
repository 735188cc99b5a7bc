#include "client/match/presentation/hud/MatchDialog.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(MatchDialog);

void MatchDialog::OpenYesDialog(const std::string&, const std::string&, const std::string&, OnClose onClose)
{
    NotYetBuilt("MatchDialog.OpenYesDialog");
    onClose(std::nullopt);
}
