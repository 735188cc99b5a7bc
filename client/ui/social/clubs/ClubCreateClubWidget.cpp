/*
 * Runs the form that founds a club or edits the player's own, and the popup that hosts it for
 * editing. Show copies the club's attributes, or blank ones, into m_selected, and the controls
 * change only that copy. Whether m_editedClubData is set decides between the two modes. Founding
 * goes through a second name check, the cost and a confirmation to the request, while an edit
 * needs just the confirmation. Typed names and descriptions enter the copy only once NameApproval
 * has accepted them.
 */
#include "client/ui/social/clubs/ClubCreateClubWidget.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/social/clubs/ClubCreateLogoDialog.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/ClubRequest.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "client/ui/social/clubs/LogoDesignTuning.h"
#include "client/ui/social/profile/NameApproval.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/JsonMapping.h"

using namespace GameServer;
using NameApproval::Verdict;

REGISTER_CLASS(ClubCreateClubWidget);
REGISTER_CLASS(ClubEditPopupScreen);

namespace {

void Refuse(const std::string& term)
{
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC", term, false, false);
}

void PlayConfirmation()
{
    Tuning::menuAudio()->hubScreen.UpdateConfirmed.Play();
}

ClubEmblem DefaultEmblem()
{
    const Ref<LogoDesignTuning> designs = Tuning::logoDesign();
    // front() needs an element in each of the three lists. If one is empty, a blank emblem comes
    // back.
    if (designs->LogoForegroundImages.empty() || designs->LogoBackgroundImages.empty() || designs->ColorOptions.empty())
        return {};
    ClubEmblem emblem{designs->LogoForegroundImages.front().Id, designs->LogoBackgroundImages.front().Id};
    emblem.SetForegroundColor(designs->ColorOptions.front());
    emblem.SetBackgroundColor(designs->ColorOptions.front());
    emblem.SetOutlineColor(Colors::kWhite);
    return emblem;
}

// With a country and an emblem that the form can show.
ClubBasicAttribute Completed(ClubBasicAttribute club)
{
    club.Location = ClubDisplay::Country(club.Location);
    // validLogo comes first, as the second test reaches through the emblem. An emblem whose images
    // the design tuning doesn't have is replaced as well.
    if (!ClubLogoWidget::validLogo(club.Emblem) ||
        !Tuning::logoDesign()->Has(club.Emblem->ForegroundId, club.Emblem->BackgroundId))
        club.Emblem = DefaultEmblem();
    return club;
}

} // namespace

void ClubCreateClubWidget::Show(std::shared_ptr<ClubStateData> club, const Callback<>& editCB)
{
    // Only a club that the player's team belongs to can be edited. Any other, like null, opens the
    // form for founding.
    m_editedClubData = club && club->isInClub(Plugin::GetTeamId()) ? club : nullptr;
    m_onEditCompleteCallback = editCB;
    // Completed takes a ClubBasicAttribute by value, so the copy holds just that part of the
    // attributes.
    m_selected = Completed(m_editedClubData ? m_editedClubData->Attributes : ClubAttribute());
    SetupScreen();
}

void ClubCreateClubWidget::SetupScreen()
{
    const bool isEditing = m_editedClubData != nullptr;
    m_createNewButton->SetActive(!isEditing);
    m_acceptEditButton->SetActive(isEditing);
    // The name can be chosen only when founding, which is why OnClickCreate sends an edit past the
    // name check.
    m_clubName->button->SetInteractable(!isEditing);
    m_clubName->Setup(ClubFunctions::MaxNameCharacterLimit, {this, &ClubCreateClubWidget::AttemptToSetClubName});
    m_clubName->Show(m_selected.ClanName);
    m_clubDescription->Setup(ClubFunctions::MaxDescriptionCharacterLimit,
                             {this, &ClubCreateClubWidget::AttemptToSetClubDescription});
    m_clubDescription->Show(m_selected.Description);

    OfferPrivacyLevels();
    ClubDisplay::OfferLeagues(*m_playerLeagueSelectTab, m_selected.MinLevel,
                              {this, [this](int64_t league) { m_selected.MinLevel = league; }});
    m_createLogoWidget->Setup(m_selected.Emblem);
    ClubDisplay::ShowFlag(*m_selectedCountryImage, m_selected.Location);
    HideDialogs();
}

void ClubCreateClubWidget::OfferPrivacyLevels()
{
    using enum ClubPrivacyLevel;
    // This runs on each Show, and without clearing, the options would pile up.
    m_privacySelectTab->ClearOptions();
    // An option's id is its level's number as text. The callback parses it back into Privacy, and
    // the selection below finds the current level by the same text.
    for (const ClubPrivacyLevel level : {Public, Private, InviteOnly})
        m_privacySelectTab->AddOption(ToText(static_cast<int>(level)), ToUpper(ClubDisplay::PrivacyText(level)));
    m_privacySelectTab->SetTabCallback(
        {this, [this](const std::string& id) { m_selected.Privacy = ParseNumber<int64_t>(id); }});
    m_privacySelectTab->SetSelectedIndex(ToText(m_selected.Privacy));
}

void ClubCreateClubWidget::HideDialogs()
{
    m_createLogoDialog->Hide();
    m_selectCountryDialog->Hide();
}

void ClubCreateClubWidget::OnUpdate()
{
    // An edit has no price. When founding, price and affordability are worked out on each update,
    // so a change in the balance shows while the form is open.
    if (m_editedClubData)
        return;
    const CurrencyDict cost = gamestate()->Clubs().CreateNewClubCost();
    m_costText->SetPrice(cost, gamestate()->Currency().CanAfford(cost));
}

void ClubCreateClubWidget::OnSelectCountryButton()
{
    m_selectCountryDialog->Show(m_selected.Location, {this, &ClubCreateClubWidget::SetCountry});
}

void ClubCreateClubWidget::SetCountry(const std::string& key)
{
    m_selected.Location = key;
    ClubDisplay::ShowFlag(*m_selectedCountryImage, key);
}

void ClubCreateClubWidget::OnCreateLogoButton()
{
    // The dereference relies on Show having run, since Completed puts an emblem in place there.
    m_createLogoDialog->Show(*m_selected.Emblem, {this, &ClubCreateClubWidget::OnLogoCreated});
}

void ClubCreateClubWidget::OnLogoCreated(const ClubEmblem& emblem)
{
    m_selected.Emblem = emblem;
    m_createLogoWidget->Setup(emblem);
}

void ClubCreateClubWidget::AttemptToSetClubName(const std::string& typed)
{
    // "  Foxes " is checked and kept as "Foxes". If nothing but blanks was typed, the earlier name
    // stays.
    const std::string name = Trim(typed);
    if (name.empty())
        return;
    // The name is captured by value, as the verdict may come after this call has returned. Until
    // then m_selected keeps the old one.
    ApproveName(name, "NIMBUS_CHECKING_NAME_MESSAGE", [this, name] {
        m_selected.ClanName = name;
        m_clubName->Show(name);
        PlayConfirmation();
    });
}

void ClubCreateClubWidget::AttemptToSetClubDescription(const std::string& typed)
{
    if (typed.empty())
        return;
    const auto onVerdict = [this, typed](Verdict verdict) {
        // Any verdict but Accepted gets this one message, whereas a refused name can get either of
        // two.
        if (verdict != Verdict::Accepted)
            return Refuse("CLUB_DESC_HAS_PROFANITY_TEXT");
        m_selected.Description = typed;
        m_clubDescription->Show(typed);
        PlayConfirmation();
    };
    NameApproval::Ask(NameApproval::Kind::ClubDescription, typed, "NIMBUS_CHECKING_DESC_MESSAGE", {this, onVerdict});
}

void ClubCreateClubWidget::ApproveName(const std::string& name, std::string_view waitingTerm,
                                       const Callback<>& onAccepted)
{
    // Holds its own copy of onAccepted, which may be needed after the caller's has gone.
    const auto onVerdict = [onAccepted](Verdict verdict) {
        if (verdict == Verdict::Accepted)
            return onAccepted();
        Refuse(verdict == Verdict::Profane ? "CLUB_NAME_HAS_PROFANITY_TEXT" : "CLUB_NAME_USED_ALREADY_TEXT");
    };
    NameApproval::Ask(NameApproval::Kind::Club, name, waitingTerm, {this, onVerdict});
}

void ClubCreateClubWidget::OnClickCreate()
{
    // Privacy and minimum level are plain numbers and Completed has filled in the country, so
    // these three are what can be missing.
    if (m_selected.ClanName.empty() || m_selected.Description.empty() || !ClubLogoWidget::validLogo(m_selected.Emblem))
        return Refuse("CLUB_NOT_ALL_FIELDS_ARE_FILLED_TEXT");
    if (m_editedClubData)
        return GenericPopupScreen::DoubleConfirmationDialog(
            "CLUB_EDIT_TITLE", "CLUB_EDIT_CONFIRM", {this, &ClubCreateClubWidget::DoubleConfirmEditClub}, false);
    // Somebody may have taken the name since it was typed.
    ApproveName(m_selected.ClanName, "NIMBUS_WAITING_MESSAGE", [this] { OfferCreation(); });
}

void ClubCreateClubWidget::OfferCreation()
{
    // The cost is asked for again here, so the decision doesn't rest on the price last displayed.
    const CurrencyDict cost = gamestate()->Clubs().CreateNewClubCost();
    // Premium is tested before Regular, so a cost with both leads to the premium offer. That offer
    // gets no callback and founding doesn't resume from it, while the conversion offer can go on
    // to ConfirmCreation.
    if (gamestate()->Currency().CanAfford(cost))
        ConfirmCreation();
    else if (cost.Contains("Premium"))
        PremiumCurrencyOfferPopupScreen::Show(cost);
    else if (cost.Contains("Regular"))
        CurrencyConversionDynamicOfferPopupScreen::Show(cost, {this, &ClubCreateClubWidget::ConfirmCreation});
}

void ClubCreateClubWidget::ConfirmCreation()
{
    GenericPopupScreen::DoubleConfirmationDialog("CLUB_CREATE_TITLE", "CLUB_CREATE_CONFIRM",
                                                 {this, &ClubCreateClubWidget::CreateClub}, false);
}

void ClubCreateClubWidget::CreateClub()
{
    // The cost is deducted in the success handler, so a request that fails takes nothing. The
    // handler captures nothing and doesn't depend on this widget.
    const auto onCreated = [] {
        gamestate()->ExecuteCommand(CommandApi::Club::DeductClubCreationCost{});
        ClubRequest::CountJoinForQuests();
        PlayConfirmation();
        ClubsScreen::SendClubCreationAnalyticsEventAsync();
    };
    const ClubRequest request{.title = "CLUB_CREATE_TITLE",
                              .message = "CLUB_CREATE_SUCCESS",
                              .refreshesAfterError = false,
                              .onSuccess = onCreated,
                              .onRefreshed = [] { ClubsScreen::RefreshScreenDisplay(); }};
    GameNimbusRequests::CreateClan(m_selected, request.AwaitAnswer());
}

void ClubCreateClubWidget::DoubleConfirmEditClub()
{
    // The stored attributes go through Completed just as m_selected did. Otherwise a club whose
    // emblem had to be replaced would count as changed although the player touched nothing.
    // Without a change no request is sent and the form is done at once.
    if (WriteJson(m_selected, Dialect::Plain) == WriteJson(Completed(m_editedClubData->Attributes), Dialect::Plain))
        return m_onEditCompleteCallback();

    // Completion hangs on the popup's confirm action, so the form stays until the player has
    // confirmed the message.
    const auto finish = [onComplete = m_onEditCompleteCallback] { GenericPopupScreen::SetOnConfirmAction(onComplete); };
    // The edit is captured by value, so the record takes what was sent even if the form changes
    // during the wait. The shared pointer keeps the club alive until then.
    const auto onEdited = [finish, club = m_editedClubData, edited = m_selected] {
        // Assigns the basic part only and leaves the club's other attributes as they are.
        static_cast<ClubBasicAttribute&>(club->Attributes) = edited;
        finish();
        Analytics::ClanEdit(club->ClanId);
        PlayConfirmation();
    };
    const ClubRequest request{.title = "CLUB_EDIT_TITLE",
                              .message = "CLUB_EDIT_SUCCESS",
                              .clubId = m_editedClubData->ClanId,
                              .refreshesAfterError = false,
                              .onSuccess = onEdited,
                              .onDisabled = finish};
    GameNimbusRequests::EditClan(request.clubId, m_selected, request.AwaitAnswer());
}

void ClubEditPopupScreen::Show(std::shared_ptr<ClubStateData> club)
{
    const Ref<ClubEditPopupScreen> screen = Open();
    if (!screen)
        return;
    // The popup closes through this callback both when nothing was changed and when the message
    // after an edit is confirmed.
    screen->m_editClubWidget->Show(std::move(club), [] { CloseIfOpen(); });
}
