/*
 * Runs a developer menu whose lists are built at the first open and whose changing parts are
 * refreshed later. Opening rewrites the bot flag, the offers and the info texts, and each update
 * redraws the clock. Buttons act through DebugButtonFunctions, store commands or the pre-match
 * record that the next match starts from. A card goes from a tile to the shared picker, then
 * through GameManager, and is read back from the game state. The input dialog is driven by static
 * functions, so code elsewhere can ask for a text and get it through a callback that runs once.
 */
#include "client/cheats/DebugScreen.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/cheats/DebugButtonFunctions.h"
#include "client/cheats/window/CheatUi.h"
#include "client/common/ClipboardExtension.h"
#include "client/common/quality/QualitySettingsManager.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/pvp/matchmaking/MatchLoadingScreen.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/AndroidUtils.h"
#include "client/session/GameManager.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/ClosesOnBack.h"
#include "engine/controls/Toggle.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Device.h"
#include "engine/ui/Image.h"

using namespace GameServer;

REGISTER_CLASS(DebugScreen);

namespace {

const StartupHook kReload{StartupHook::Reset, &DebugScreen::Reload};

Ref<Text> LabelOf(Ref<SceneObject> row)
{
    // Inactive children count too, so a row whose label is hidden still gets its text.
    return row->GetComponentInChildren<Text>(Inactive::Include);
}

void ShowCard(Ref<SceneObject> tile, const std::string& cardId)
{
    tile->GetComponentInChildren<Image>(Inactive::Include)->SetSprite(Tuning::cards()->GetCardSpriteSmall(cardId));
    LabelOf(tile)->SetText(cardId);
}

// The first is empty, and stands for clearing them all.
std::vector<std::string> OfferIds()
{
    // This is a copy, so the extra entry does not reach the tuning. Active offers {"a", "b"} give
    // {"", "a", "b"}: row 0 clears, and the offer at index n stands in row n + 1.
    std::vector<std::string> ids = gamestate()->SpecialOffersTuning().ActiveOffers;
    ids.insert(ids.begin(), "");
    return ids;
}

// Sends one command for both uses of an offer button: an empty id clears the offers, any other is
// turned into its trigger key first. The popup is chosen from what the command returns, not from
// the id.
void TriggerOffer(const std::string& offerId)
{
    const auto player = gamestate();
    const bool clears = offerId.empty();
    const auto result = player->ExecuteCommand(CommandApi::Debug_RefreshStoreOffers{
        .TriggerKey = clears ? "" : player->Store().GetSalesOfferTrigger(offerId), .ClearOffers = clears});
    // Clearing has no offer to show, and a command without a result leaves nothing to read below.
    if (clears || !result)
        return;
    // At most one popup opens. If the result holds offers of both kinds, the first IAP offer wins
    // and the bundles are not shown.
    if (!result->newIAPOffers.empty())
        SpecialOfferPurchasePopupScreen::Show(result->newIAPOffers.front(), -1, true, {});
    else if (!result->newBundleOffers.empty())
        CurrencyConversionSpecialOfferPopupScreen::Show(result->newBundleOffers.front(), true);
}

std::string GetDeviceInfoText()
{
    // Only the part of the installation id before the first colon is shown, so "abc:def" appears
    // as "abc".
    const std::string text = Format("solenne id: {0}\nInstallId: {1}", Analytics::GetUserId(),
                                    Split(QSDKManager::GetInstallationId(), ":").front());
    const std::string token = QSDKManager::GetPushNotificationToken();
    // The line for the push token is left out while there is none.
    return token.empty() ? text : text + "\nPN token: " + token;
}

std::string GetGraphicsInfoText()
{
    const Device& device = Device::Current();
    const Device::Graphics& graphics = device.graphics;
    const Ref<QualitySettingsManager> quality = QualitySettingsManager::Instance();
    const auto [width, height, refreshRate] = quality->OriginalScreenResolution();
    std::string text = Format("========== GRAPHICS HARDWARE ===========:\nplatform: {0}\n", Application::kPlatformName);
    text += Format("graphicsDeviceName: {0}\ngraphicsDeviceVendor: {1}\ngraphicsDeviceVersion: {2}\n", graphics.name,
                   graphics.vendor, graphics.version);
    text += Format("graphicsDeviceType: {0}\ngraphicsDeviceID: {1}\ngraphicsDeviceVendorID: {2}\n", graphics.type,
                   graphics.id, graphics.vendorId);
    text += Format("graphicsMultiThreaded: {0}\ngraphicsShaderLevel: {1}\ngraphicsMemorySize: {2}\n",
                   graphics.multiThreaded, graphics.shaderLevel, graphics.memoryInMegabytes);
    text += Format("AdnroidBuildDevice: {0}\ndeviceName: {1}\ndeviceModel: {2}\n",
                   AndroidUtils::GetAndroidDeviceBuild(), device.name, device.model);
    text += Format("originalResolution: {0} * {1} at {2}", width, height, refreshRate);
    // Each setting brings its own line break in front, because the resolution line above ends
    // without one.
    for (const auto& [setting, value] : quality->CurrentQualitySettings())
        text += Format("\n{0}:{1}", setting, value);
    return text;
}

} // namespace

// These are statics, which outlive the screen object, so they have to be put back by hand. A
// callback left over here would go to the first catalogue button pressed after the reset.
void DebugScreen::Reload()
{
    DebugMatchEndWin = true;
    AdBonusCrate = false;
    s_debugButtonCallback = {};
}

// Does the work that must happen once: it spawns the rows and adds the handlers. Running it again
// would add the handlers a second time. OnOpen relies on the offer rows made here.
void DebugScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    AddDebugButtons();
    PopulateCardsContainer(0);
    PopulateCardsContainer(1);
    PopulateSelectPannel();
    PopulateLevelSelectPanel();
    AddGacha();
    AddSpecialOffers();
    // The stored choice is shown quietly and before the handler is added, so that setting up the
    // toggle does not count as a press.
    botToggle->SetOnQuietly(GameManager::PreMatch().debugBotMatch);
    botToggle->onValueChanged.Add(this, [this](bool) { OnBotToggle(); });
    debugInputDialogCofirmBtn->onClick.Add(this, &DebugScreen::ConfirmInput);
    debugInputDialogCancelBtn->onClick.Add(&CloseInputDialog);
    // Back takes the same path as the cancel button, so the waiting action is dropped as well as
    // the dialog hidden.
    debugInputDialog->AddComponent<ClosesOnBack>()->onBack.Add(&CloseInputDialog);
    // Back hides the picker and leaves the deck as it was, since SwapCard is called from the
    // picker's tiles.
    selectPannel->Owner()->AddComponent<ClosesOnBack>()->onBack.Add(
        this, [this] { selectPannel->Owner()->SetActive(false); });
    // The buttons for the profiles stand below the text.
    QualitySettingsManager::Instance()->OnGraphicsProfileChanged.Add(
        this, [this](Ref<QualitySettingsProfile>) { graphicsInfoText->SetText(GetGraphicsInfoText()); });
}

void DebugScreen::OnOpen()
{
    GameMenu::OnOpen();
    // The toggle is read from the match record at the first open only. From then on the toggle
    // decides, and its state is written into the record again at each open.
    OnBotToggle();
    RefreshSpecialOffers();
    deviceInfoText->SetText(GetDeviceInfoText());
    graphicsInfoText->SetText(GetGraphicsInfoText());
}

void DebugScreen::OnUpdate()
{
    // The simulated server time comes first and the time travel offset follows in brackets.
    timeTravelInfoText->SetText(
        Format("{0:yyyy-MM-dd HH:mm:ss}[{1}]", ServerTime::UtcNow(), ServerTime::GetTimeTravelOffset()));
}

void DebugScreen::OnClose()
{
    GameMenu::OnClose();
    QSDKLocalCache::ForceUpdate<TeamLeaderboardStateData>(true);
}

void DebugScreen::AddDebugButtons()
{
    using DebugButtonFunctions::Operation;
    // The catalogue's entries become buttons with a label, an optional colour and a click that
    // runs the action. Rows without a tint keep the colour they were spawned with.
    debugButtons->Populate(DebugButtonFunctions::Catalogue(), [this](const Operation& operation, Ref<SceneObject> row) {
        LabelOf(row)->SetText(operation.name);
        if (operation.tint)
            row->GetComponent<Graphic>()->SetColor(*operation.tint);
        // The action is copied into the handler, which runs long after the reference to the
        // operation has served its purpose.
        row->GetComponent<Button>()->onClick.Add(this, [row, action = operation.action] {
            action();
            // The callback is looked up after the action, because the action is what may set it.
            // Emptying the static before the call makes it run once, and lets the follow-up set
            // another one for the next press without losing it.
            if (const ButtonCallback followUp = std::exchange(s_debugButtonCallback, {}))
                followUp(row->GetComponent<Button>(), LabelOf(row));
        });
    });
}

void DebugScreen::AddGacha()
{
    // The names are the keys of the tuning's JSON, so a pool added there gets a button without a
    // change here.
    const std::vector<std::string> pools = JSONNode::GetJSONTuningRoot("gacha")["Gacha"].GetKeys();
    crateButtons->Populate(pools, [this](const std::string& pool, Ref<SceneObject> row) {
        LabelOf(row)->SetText(pool);
        row->GetComponent<Button>()->onClick.Add(this, [pool] { DebugButtonFunctions::GrantGacha(pool, "first"); });
    });
}

void DebugScreen::AddSpecialOffers()
{
    // The rows get no label or colour here; RefreshSpecialOffers gives them both.
    specialOfferButtons->Populate(OfferIds(), [this](const std::string& id, Ref<SceneObject> row) {
        // The id is held by value, since the list it comes from is a temporary.
        row->GetComponent<Button>()->onClick.Add(this, [this, id] {
            TriggerOffer(id);
            // Colours and timers follow the command at once instead of waiting for the next open.
            RefreshSpecialOffers();
        });
    });
}

// Finds each offer's row by its place in OfferIds, not by a stored id. The active offers must
// therefore keep the order and number they had when AddSpecialOffers spawned the rows.
void DebugScreen::RefreshSpecialOffers()
{
    const StoreFunctions store = gamestate()->Store();
    for (int index = 0; const std::string& id : OfferIds()) {
        const Ref<SceneObject> row = specialOfferButtons->GetSpawnedItemAtIndex(index++);
        const bool isActive = !id.empty() && store.IsSalesOfferActive(id);
        row->GetComponent<Graphic>()->SetColor(isActive ? Colors::kGreen : Colors::kWhite);
        // An active offer shows its remaining time in place of its id, which needs the row's label
        // to be a TimerText. Other rows show the id, or "Clear" for the empty one.
        if (isActive)
            LabelOf(row).As<TimerText>()->SetTime(store.GetSalesOfferTimeRemaining(id));
        else
            LabelOf(row)->SetText(id.empty() ? "Clear" : id);
    }
}

void DebugScreen::PopulateLevelSelectPanel()
{
    const auto& worlds = Tuning::worlds()->Worlds;
    // Holds one entry per level, with the index of the level's world as its value. Worlds with 2
    // and 3 levels give {0, 0, 1, 1, 1}, so five buttons appear, and those of one world all start
    // the same field.
    std::vector<int> worldOfLevel;
    for (int world = 0; world < std::ssize(worlds); ++world)
        worldOfLevel.insert(worldOfLevel.end(), worlds[world].levels.size(), world);
    levelSelectPanel->Populate(worldOfLevel, [&](int world, Ref<SceneObject> row) {
        LabelOf(row)->SetText("Play: " + worlds[world].fieldScene);
        // The handler keeps a copy of the index, because the locals of this method are gone when
        // the button is pressed.
        row->GetComponent<Button>()->onClick.Add(this, [world] { PlayWorld(world); });
    });
}

// Fills the shared pre-match record and then hands over to the loading screen. It does not touch
// debugBotMatch, so the bot toggle's last state applies to the match.
void DebugScreen::PlayWorld(int worldIndex)
{
    PreMatchData& match = GameManager::PreMatch();
    match.worldId = worldIndex;
    match.matchType = MatchType::DEBUG;
    match.startingPlayerIndex = static_cast<uint16_t>(Random().Integer(0, 2));
    // The field's name serves as the level id too. An index outside the list of worlds makes at()
    // throw, so no match is started.
    match.fieldScene = match.levelId = Tuning::worlds()->Worlds.at(worldIndex).fieldScene;
    match.players[0].equippedBat = gamestate()->Bats().GetActiveBat();
    // The opponent's bat comes from the opponent's own state, not from the player's.
    match.players[1].equippedBat = gamestate()->Opponent()->Bats().GetActiveBat();
    AudioManagerBehaviour::FadeMusic(1);
    // Comes last, so that the record is filled in before the loading screen appears.
    MatchLoadingScreen::Show();
}

void DebugScreen::OnBotToggle()
{
    GameManager::PreMatch().debugBotMatch = botToggle->IsOn();
}

void DebugScreen::PopulateCardsContainer(int playerIndex)
{
    m_loadouts[playerIndex] = gamestate()->Cards().ActiveDeckCards();
    const int slots = static_cast<int>(m_loadouts[playerIndex].size());
    // One tile is spawned for each card in the deck, and later refreshes reuse these tiles. A
    // click only notes the side and the slot and opens the picker, which both sides share.
    projectileContainers.at(playerIndex)->PopulateCount(slots, [&](int slot, Ref<SceneObject> tile) {
        tile->GetComponent<Button>()->onClick.Add(this, [=, this] {
            m_lastSelectedPlayerIndex = playerIndex;
            m_lastSelectedProjectileIndex = slot;
            selectPannel->Owner()->SetActive(true);
        });
    });
    // Needs the tiles spawned just above, because it looks them up by index.
    RefreshCardsContainer(playerIndex);
}

// Redraws one side from its loadout, matching cards to tiles by position, so the loadout must not
// hold more cards than there are tiles.
void DebugScreen::RefreshCardsContainer(int playerIndex)
{
    for (int slot = 0; const std::string& card : m_loadouts[playerIndex])
        ShowCard(projectileContainers[playerIndex]->GetSpawnedItemAtIndex(slot++), card);
}

void DebugScreen::PopulateSelectPannel()
{
    selectPannel->Populate(Tuning::cards()->GetAllCards(), [this](const std::string& card, Ref<SceneObject> tile) {
        ShowCard(tile, card);
        // A tile knows its card but not where it goes. The target is whatever deck tile was
        // clicked last, as PopulateCardsContainer noted it.
        tile->GetComponent<Button>()->onClick.Add(this, [this, card] {
            selectPannel->Owner()->SetActive(false);
            SwapCard(m_lastSelectedPlayerIndex, m_lastSelectedProjectileIndex, card);
        });
    });
}

void DebugScreen::SwapCard(int playerIndex, int slot, const std::string& cardId)
{
    // Changes a copy, so that m_loadouts takes on what the game state reports and not what was
    // asked for. With {a, b, c}, slot 1 and card d, the deck submitted is {a, d, c}.
    std::vector<std::string> deck = m_loadouts[playerIndex];
    deck[slot] = cardId;
    GameManager::Instance()->SetPlayerCardDeck(playerIndex, deck);
    // The rules refuse a deck with a card that its side does not own.
    m_loadouts[playerIndex] =
        playerIndex == 0 ? gamestate()->Cards().ActiveDeckCards() : gamestate()->Opponent()->Cards().ActiveDeckCards();
    RefreshCardsContainer(playerIndex);
}

void DebugScreen::CopyDeviceInfoToClipboard()
{
    ClipboardExtension::CopyToClipboard(GetDeviceInfoText());
}

void DebugScreen::CopyGraphicsInfoToClipboard()
{
    // The text is built afresh, so the copy holds the present settings even if the label is older.
    ClipboardExtension::CopyToClipboard(GetGraphicsInfoText());
}

void DebugScreen::ShowInputDialog(const std::string& title, const Callback<const std::string&>& onConfirmAction,
                                  const std::string& initialValue, InputContent contentType)
{
    const Ref<DebugScreen> screen = Instance();
    if (!screen)
        return;
    // The cheat window makes way for a screen that opens, but this one may be open below it.
    if (const auto window = Vantor::ScorcherCheats::CheatUi::Instance(); window && window->IsOpen())
        window->Close();
    // Opens the menu unless it is already on top, so that the dialog is not left hidden beneath
    // another one.
    if (MenuManager::PeekMenuStack() != screen)
        Open();
    screen->debugInputDialog->SetActive(true);
    screen->debugInputDialogTitle->SetText(title);
    screen->debugInputDialogInputField->content = contentType;
    screen->debugInputDialogInputField->SetText(initialValue);
    screen->debugInputDialogInputField->Focus();
    // The action waits in the event until ConfirmInput takes it out or CloseInputDialog clears it,
    // so it runs once at most.
    screen->m_onInputConfirmed.Add(onConfirmAction);
}

void DebugScreen::ConfirmInput()
{
    // The text and the actions are both taken out before closing, since CloseInputDialog blanks
    // the field and clears the event.
    const std::string text = debugInputDialogInputField->GetText();
    const Event<const std::string&> onConfirmed = std::move(m_onInputConfirmed);
    CloseInputDialog();
    // Runs after the dialog has closed, so an action can call ShowInputDialog for a further
    // question without having it closed again.
    onConfirmed(text);
}

// The common end of confirm, cancel and back. Actions still in the event are dropped without being
// run, which is what makes cancel a cancel.
void DebugScreen::CloseInputDialog()
{
    const Ref<DebugScreen> screen = Instance();
    if (!screen)
        return;
    screen->debugInputDialog->SetActive(false);
    screen->debugInputDialogInputField->SetText("");
    screen->m_onInputConfirmed.Clear();
}
