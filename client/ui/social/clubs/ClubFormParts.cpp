/*
 * Holds the parts that the club forms are built from: a text field that is edited in place, the
 * opening and closing of a dialog, and a dialog for choosing a country. ClubDialog's Appear clears
 * the closing flag and pops the panel in; OnClickClose sets the flag, shrinks the panel and hides
 * the dialog at the end. Derived dialogs must open through Appear and test IsClosing before they
 * report a result. In the country dialog, rows change the selection through Select, and OnFinished
 * hands it over.
 */
#include "client/ui/social/clubs/ClubFormParts.h"

#include "client/common/Localization.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(ClubTextField);
REGISTER_CLASS(CountryItemWidget);
REGISTER_CLASS(ClubSelectCountryDialog);

void ClubTextField::OnWake()
{
    // Subscribed once here, while Setup may run repeatedly and only exchanges m_onTyped.
    m_inputField->onEndEdit.Add(this, &ClubTextField::OnEndEdit);
}

void ClubTextField::Setup(int characterLimit, const Callback<const std::string&>& onTyped)
{
    // Hiding the input can end an edit that is still open, which leads to OnEndEdit. The former
    // callback is dropped before that and the new one set only afterwards, so neither receives the
    // abandoned text.
    m_onTyped = {};
    ShowInput(false);
    m_inputField->characterLimit = characterLimit;
    m_onTyped = onTyped;
}

void ClubTextField::Show(const std::string& value)
{
    m_valueText->SetText(value.empty() ? Localization::Get(m_prompt) : ClubDisplay::Description(value));
    // The prompt is drawn fainter than a real value. Full opacity has to be set again once there
    // is one.
    m_valueText->SetAlpha(value.empty() ? 0.55f : 1);
}

void ClubTextField::OnClick()
{
    ShowInput(true);
    m_inputField->SetText("");
    m_inputField->Focus();
}

void ClubTextField::OnEndEdit(const std::string& typed)
{
    ShowInput(false);
    // An edit also ends when its screen goes, and must then open nothing over the next one.
    if (Owner()->IsActiveInHierarchy())
        m_onTyped(typed);
}

void ClubTextField::ShowInput(bool isTyping)
{
    m_valueText->Owner()->SetActive(!isTyping);
    m_inputField->Owner()->SetActive(isTyping);
}

void ClubDialog::Appear()
{
    Owner()->SetActive(true);
    // The flag stays set after a close. Without this reset a dialog opened again would ignore both
    // closing and accepting.
    m_isClosing = false;
    PanelMotion::PopIn(dialogPanel);
}

void ClubDialog::OnClickClose()
{
    // Sets the flag and returns its former value in one step: the first call finds false and goes
    // on, later ones find true and leave.
    if (std::exchange(m_isClosing, true))
        return;
    // Stops a pop-in that is still running, which would otherwise pull at the same scale as the
    // shrinking below.
    Tweens::KillAll(dialogPanel);
    Tweens::Scale(dialogPanel, 0, 0.3f).With(Ease::InBack).OnComplete(this, &ClubDialog::Hide);
}

void CountryItemWidget::Setup(const std::string& country, const Callback<>& onPressed)
{
    const auto& visual = Tuning::countryVisualTuning()->GetCountryData(country);
    m_countryIcon->SetSpriteName(visual.flagSprite);
    m_countryText->SetText(Localization::Get(visual.countryNameLoc));
    m_onPressedCB = onPressed;
}

void CountryItemWidget::SetSelected(bool isSelected)
{
    m_selectedGraphic->SetActive(isSelected);
    // The selected row cannot be pressed again until another one takes its place.
    m_button->SetInteractable(!isSelected);
}

std::vector<std::string> ClubSelectCountryDialog::CountriesFor(const std::string& installCountry)
{
    const Ref<CountryVisualTuning> table = Tuning::countryVisualTuning();
    // The table writes countries in capitals.
    const std::string install = ToUpper(installCountry);
    std::vector<std::string> keys = table->GetCountries();
    // False sorts before true, so each test is worded to be false for what comes first. With "de"
    // installed, the key "DE" gives (true, true, false, "DE"). A region that contains it has false
    // in second place and comes earlier, while a foreign country has true in third place and comes
    // later. The key itself settles ties alphabetically.
    std::ranges::sort(keys, {}, [&](const std::string& key) {
        const bool isOwn = key == install || table->HasCountryInRegion(key, install);
        return std::tuple(key != table->DefaultCountry, !table->IsRegion(key), !isOwn, key);
    });
    return keys;
}

void ClubSelectCountryDialog::Show(const std::string& selectedCountry, const Callback<const std::string&>& onFinished)
{
    Appear();
    m_selectedCountry = ClubDisplay::Country(selectedCountry);
    // The former item belongs to an earlier filling of the list. Select would otherwise take the
    // highlight from a row that may now show another country.
    m_selectedCountryItem = nullptr;
    m_onFinishedCB = onFinished;
    const std::string install = gamestate()->User().GetUserInstallCountry();
    m_countryItems->Populate(CountriesFor(install), [&](const std::string& key, Ref<SceneObject> row) {
        const Ref<CountryItemWidget> item = row->GetComponent<CountryItemWidget>();
        // Key and item are captured by value, because the closure is called long after this row
        // has been filled.
        item->Setup(key, {this, [this, key, item] { Select(key, item); }});
        // Cleared before the test below, so that a row used again does not keep an old highlight.
        item->SetSelected(false);
        if (key == m_selectedCountry)
            Select(key, item);
    });
}

void ClubSelectCountryDialog::Select(const std::string& country, Ref<CountryItemWidget> item)
{
    // There is no former item for the first selection after Show. Clearing comes before setting,
    // so choosing the same item twice leaves it selected.
    if (m_selectedCountryItem)
        m_selectedCountryItem->SetSelected(false);
    m_selectedCountry = country;
    m_selectedCountryItem = item;
    item->SetSelected(true);
}

void ClubSelectCountryDialog::OnFinished()
{
    if (IsClosing())
        return;
    // Without a tap on any row this is the country that Show was given, or the default one if the
    // table lacks it.
    m_onFinishedCB(m_selectedCountry);
    OnClickClose();
}
