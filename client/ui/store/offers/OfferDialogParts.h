#pragma once

// The classes of an IAPSpecialOfferDialog's fields, which a source file needs in order to register a dialog.

#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "engine/controls/Button.h"
#include "engine/ui/Image.h"
