/*
 * Runs the tabbed screen of cosmetics and fills its tiles. The table kPages ties the number of a
 * tab to a cosmetic kind and a title, and each switch goes through it to set the title bar and to
 * send the command for the viewed kind. A panel builds its list of ids anew on each open and
 * refresh and gives each id to a tile, whose press opens the preview for its kind.
 */
#include "client/ui/collection/cosmetics/CustomizationScreen.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CustomizationScreen);
REGISTER_CLASS(CosmeticSelectItem);
REGISTER_CLASS(CosmeticSelectPanel);

using namespace GameServer;

namespace {

struct Page {
    CosmeticType kind;
    const char* title;
};

// In the order of the tabs.
constexpr Page kPages[] = {{CosmeticType::Emotes, "CUSTOMIZATION_TITLE_EMOTES"},
                           {CosmeticType::HomeRunCelebrations, "CUSTOMIZATION_TITLE_HOME_RUNS"},
                           {CosmeticType::BallTrails, "CUSTOMIZATION_TITLE_BALL_TRAILS"}};

} // namespace

void CustomizationScreen::Show(CosmeticType kind)
{
    const Ref<CustomizationScreen> screen = Open();
    if (!screen)
        return;
    // The place in kPages is the number of the tab, so BallTrails gives 2. The kind has to be in
    // the table.
    const auto tab = static_cast<int>(std::ranges::find(kPages, kind, &Page::kind) - kPages);
    screen->m_tabs->SetTab(tab);
    // Sets the title and the viewed kind whether or not SetTab raises its event.
    screen->OnTabSwitched(tab);
}

void CustomizationScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    m_tabs->onTabSwitched.Add(this, [this](int tab, int) { OnTabSwitched(tab); });
}

void CustomizationScreen::OnTabSwitched(int tab)
{
    // So that a preview leads back to the list from which it was opened.
    m_tabs->defaultTab = tab;
    SetTitleBar(At(kPages, tab).title);
    SetCosmeticDisplay(At(kPages, tab).kind);
}

void CustomizationScreen::SetTitleBar(const std::string& titleTerm)
{
    m_titleBar->SetText(Localization::Get(titleTerm));
}

void CustomizationScreen::SetCosmeticDisplay(CosmeticType kind)
{
    gamestate()->ExecuteCommand(CommandApi::CosmeticsCommands::SetViewedCosmetic{.cosmetictype = EnumName(kind)});
}

void CosmeticSelectItem::Setup(const std::string& cosmeticId, CosmeticType kind, const CosmeticsFunctions& cosmetics)
{
    m_cosmeticId = cosmeticId;
    m_cosmeticType = kind;
    const CosmeticEffect effect = CosmeticEffect::Of(cosmetics, kind, cosmeticId);
    icon->SetSpriteName(effect.icon);
    nameText->SetText(Localization::Get(effect.nameLoc));
    activePanel->SetActive(effect.isActive);
    defaultPanel->SetActive(cosmeticId.empty());
    // The default tile is never locked, because CosmeticEffect::Of counts the empty id as owned.
    lockedPanel->SetActive(!effect.isOwned);
    overrideShader->ApplyOverride(!effect.isOwned);
}

void CosmeticSelectItem::ButtonPressed()
{
    // Every kind but ball trails goes to the home-run preview, so tiles of a further kind need a
    // branch here.
    if (m_cosmeticType == CosmeticType::BallTrails)
        BallTrailEffectInfoScreen::Show(m_cosmeticId);
    else
        HomeRunEffectInfoScreen::Show(m_cosmeticId);
}

void CosmeticSelectPanel::Setup()
{
    const CosmeticsFunctions cosmetics = gamestate()->Cosmetics();
    std::vector<std::string> ids = showOwnedOnly ? cosmetics.GetOwned(cosmeticType) : cosmetics.GetAll(cosmeticType);
    // The default goes first. Two ids make three tiles, and a player who owns nothing still sees
    // one.
    ids.insert(ids.begin(), "");
    cosmeticsItemPanel->Populate(ids, [&](const std::string& id, Ref<SceneObject> tile) {
        tile->GetComponent<CosmeticSelectItem>()->Setup(id, cosmeticType, cosmetics);
    });
}
