#include "client/ui/framework/ErrorPopupScreen.h"

#include "client/common/NotYetBuilt.h"

void ErrorPopupScreen::Show(const std::string& titleText, const std::string& messageText)
{
    NotYetBuilt("ErrorPopupScreen.Show(" + titleText + ", " + messageText + ")");
}
