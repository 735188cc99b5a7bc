#include "client/ui/collection/CardDetailsPopupScreen.h"

#include "client/common/NotYetBuilt.h"

void CardDetailsPopupScreen::Show(const std::string& cardId)
{
    NotYetBuilt("CardDetailsPopupScreen.Show(" + cardId + ")");
}
