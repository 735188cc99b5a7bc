/*
 * Lets the player compose a club emblem from four lists of values and a choice of outline, and
 * hands the result to a callback. Show copies the given emblem into m_emblem and fills the lists.
 * From then on each button writes its value into that copy or changes the outline option, and
 * calls ShowChoices, which repaints highlights and previews from the current state. The outline
 * option is kept apart from m_emblem and merged in by WithOutline, for the previews and for the
 * accepted emblem. The lists must be filled before ShowChoices and CenterOnChoice run, since both
 * look up spawned items by index.
 */
#include "client/ui/social/clubs/ClubCreateLogoDialog.h"

#include "client/common/CommonUtils.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/LogoDesignTuning.h"
#include "engine/base/Format.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

using namespace GameServer;
using OutlineOption = ClubEmblemOutlineColorOption;

REGISTER_CLASS(SelectLogoButton);
REGISTER_CLASS(ClubCreateLogoDialog);

namespace {

// Count stands last in the enum, so its value is the number of real options, here 3. A new option
// must go before it.
constexpr int kOutlineCount = static_cast<int>(OutlineOption::Count);

// Position i in the result must belong to spawned item i, because the buttons are later matched to
// their values by index alone.
std::vector<std::string> FillWithImages(ItemPanel& panel,
                                        const std::vector<LogoDesignTuning::SerializableIconData>& images)
{
    std::vector<std::string> ids;
    panel.Populate(images, [&](const LogoDesignTuning::SerializableIconData& image, Ref<SceneObject> item) {
        item->GetComponentInChildren<DynamicImage>()->SetSpriteName(image.icon);
        ids.push_back(image.Id);
    });
    return ids;
}

// Colours are kept as the text that goes into the emblem, a "#" and the hex digits. ShowChoices
// compares these texts exactly, so an emblem's colour that is written differently highlights no
// button.
std::vector<std::string> FillWithColors(ItemPanel& panel)
{
    std::vector<std::string> texts;
    panel.Populate(Tuning::logoDesign()->ColorOptions, [&](Color color, Ref<SceneObject> item) {
        item->FindChild("image")->GetComponent<Graphic>()->SetColor(color);
        texts.push_back("#" + color.ToHex());
    });
    return texts;
}

Ref<SelectLogoButton> ButtonAt(const ItemPanel& panel, int index)
{
    return panel.GetSpawnedItemAtIndex(index)->GetComponent<SelectLogoButton>();
}

} // namespace

void SelectLogoButton::Setup(int index, const Callback<>& onClick)
{
    // It has no words that a script could find it by.
    Owner()->SetName(ToText(index));
    m_onClickCB = onClick;
}

void SelectLogoButton::SetSelected(bool isSelected)
{
    m_selectedHighlight->SetActive(isSelected);
}

void ClubCreateLogoDialog::Show(const ClubEmblem& emblem, const OnAcceptImage& onAccept)
{
    // Checked before any member changes, so after a throw the former emblem and callback are still
    // in place.
    if (!Tuning::logoDesign()->Has(emblem.ForegroundId, emblem.BackgroundId))
        throw LookupError("No emblem has \"" + emblem.ForegroundId + "\" on \"" + emblem.BackgroundId + "\"");
    m_emblem = emblem;
    m_onAcceptCallback = onAccept;
    // Appear activates the dialog too, but only at the end. It has to be active already while the
    // canvases update and the lists are centred.
    Owner()->SetActive(true);
    FillLists();
    FillOutlines();
    ShowChoices();

    // The buttons need their places, and the panel its full size.
    dialogPanel->SetLocalScale({1, 1, 1});
    Canvas::UpdateAll();
    for (const Choices& list : m_lists)
        CenterOnChoice(list);
    // Comes last because the pop-in animates the panel, whose full size the centring needs.
    Appear();
}

void ClubCreateLogoDialog::FillLists()
{
    const Ref<LogoDesignTuning> designs = Tuning::logoDesign();
    // Each entry ties a panel to the emblem field that its buttons write and to the values in
    // button order. The whole vector is replaced on each Show.
    m_lists = {
        {m_foregroundItemPanel, &ClubEmblem::ForegroundId,
         FillWithImages(*m_foregroundItemPanel, designs->LogoForegroundImages)},
        {m_backgroundItemPanel, &ClubEmblem::BackgroundId,
         FillWithImages(*m_backgroundItemPanel, designs->LogoBackgroundImages)},
        {m_foregroundColorsItemPanel, &ClubEmblem::ForegroundColor, FillWithColors(*m_foregroundColorsItemPanel)},
        {m_backgroundColorsItemPanel, &ClubEmblem::BackgroundColor, FillWithColors(*m_backgroundColorsItemPanel)},
    };
    for (const Choices& list : m_lists) {
        for (int index = 0; index < std::ssize(list.values); ++index) {
            // Field and value are copied into the closure, so it does not depend on m_lists, which
            // the next Show replaces. A tap on the third background button, for example, sets
            // BackgroundId to values[2].
            const auto choose = [this, field = list.field, value = list.values[index]] {
                m_emblem.*field = value;
                ShowChoices();
            };
            ButtonAt(*list.panel, index)->Setup(index, {this, choose});
        }
    }
}

void ClubCreateLogoDialog::FillOutlines()
{
    // The button's index is the enum's value: 0 is White, 1 MatchForeground, 2 MatchBackground.
    m_outlineColorsItemPanel->PopulateCount(kOutlineCount, [&](int index, Ref<SceneObject> item) {
        const auto choose = [this, index] {
            m_selectedOutlineOption = static_cast<OutlineOption>(index);
            ShowChoices();
        };
        item->GetComponent<SelectLogoButton>()->Setup(index, {this, choose});
    });
}

// Sets every button anew instead of tracking the former choice, so the highlights cannot drift
// from m_emblem. A value that is in no list leaves its list without a highlight.
void ClubCreateLogoDialog::ShowChoices() const
{
    for (const Choices& list : m_lists)
        for (int index = 0; index < std::ssize(list.values); ++index)
            ButtonAt(*list.panel, index)->SetSelected(list.values[index] == m_emblem.*list.field);

    for (int index = 0; index < kOutlineCount; ++index) {
        const auto option = static_cast<OutlineOption>(index);
        const Ref<SelectLogoButton> button = ButtonAt(*m_outlineColorsItemPanel, index);
        button->SetSelected(option == m_selectedOutlineOption);
        // Each preview shows the whole emblem with its own outline, so a change of any field
        // alters all of them.
        button->Owner()->GetComponentInChildren<ClubLogoWidget>()->Setup(WithOutline(option));
    }
}

void ClubCreateLogoDialog::CenterOnChoice(const Choices& list) const
{
    const auto chosen = std::ranges::find(list.values, m_emblem.*list.field);
    // The emblem may hold a value that the list does not offer, such as a colour no longer among
    // the options. The list then stays where it is.
    if (chosen == list.values.end())
        return;
    const Ref<SceneObject> item = list.panel->GetSpawnedItemAtIndex(static_cast<int>(chosen - list.values.begin()));
    const Ref<ScrollView> view = list.panel->GetComponent<ScrollView>();
    const Vector2 position =
        CommonUtils::GetCenteredNormalizedPosition(item->GetRectTransform(), view->content, view->Viewport(), view);
    // The lists are moved sideways only; the vertical part of the position is not used.
    view->SetNormalizedPosition(Axis::Horizontal, position.x);
}

ClubEmblem ClubCreateLogoDialog::WithOutline(OutlineOption option) const
{
    ClubEmblem emblem = m_emblem;
    // White is set first and stays unless one of the matching options overrides it. This happens
    // on a copy, so m_emblem keeps its own outline colour.
    emblem.SetOutlineColor(Colors::kWhite);
    if (option == OutlineOption::MatchForeground)
        emblem.OutlineColor = emblem.ForegroundColor;
    else if (option == OutlineOption::MatchBackground)
        emblem.OutlineColor = emblem.BackgroundColor;
    return emblem;
}

void ClubCreateLogoDialog::OnAcceptLogo()
{
    // The dialog can still be tapped while it shrinks away. Without this check a second tap would
    // report the emblem again.
    if (IsClosing())
        return;
    m_onAcceptCallback(WithOutline(m_selectedOutlineOption));
    OnClickClose();
}
