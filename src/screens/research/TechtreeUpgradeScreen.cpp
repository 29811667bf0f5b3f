/*
 * Shows one research and lets the player start it, speed it up or claim its level. Refresh fills
 * the info, cost and progress parts, while GroupToShow picks the one group of controls that fits;
 * OnUpdate repeats that choice, so that passing time is noticed. Changes are booked through
 * ResearchBookings, and OnTechtreeUpdated refreshes the screen and plays the animation if the
 * level has risen. Links to other research end in LeadTo, which hands an id to ClosedCallback.
 */
#include "screens/research/TechtreeUpgradeScreen.h"

#include <algorithm>
#include <cmath>

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "core/texts/GameUtil.h"
#include "engine/audio/AudioSource.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "online/requests/NimbraService.h"
#include "rules/ResearchBookings.h"
#include "rules/TechtreeManager.h"
#include "screens/hud/MainMenu.h"
#include "ui/ShopOpener.h"

using engine::Callback;
using engine::TimeSpan;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeUpgradeScreen, Phase::Interface);

namespace {

bool HasBackendAnswered() {
    // A response that is 9 minutes old still counts, one of exactly 10 minutes no longer does.
    return NimbraService::Instance().LastServerResponse() < TimeSpan::FromMinutes(10);
}

// The research that occupies the entry's category, or null if there is none or it is the entry
// itself. The comparison is by address, so both must be the same config object.
const TechtreeEntryConfig* ResearchedBeside(const TechtreeEntryConfig& entry) {
    const TechtreeEntryConfig* researched = TechtreeManager::Instance().GetResearched(
        entry.Category, TransactionDBManager::Instance().Statistics());
    return researched == &entry ? nullptr : researched;
}

// Null at the highest level, so callers have to check the result.
const TechtreeLevel* NextLevel(const TechtreeEntryConfig& entry) {
    const int level = entry.GetLevel(TransactionDBManager::Instance().ShipData());
    return entry.IsMaxedLevel(level) ? nullptr : entry.GetLevelData(level + 1);
}

/// The first research that the next level still waits for.
const TechtreeParentsEntry* MissingParent(const TechtreeEntryConfig& entry) {
    const TechtreeLevel* next = NextLevel(entry);
    return next ? next->MissingParent(TransactionDBManager::Instance().ShipData()) : nullptr;
}

// Half an hour. The booking and the card shown afterwards both use it, so they name the same time.
constexpr float kSecondsForAd = 1800;

/// Claims the new level at once if the speed-up has completed the research.
void ClaimIfComplete(const TechtreeEntryConfig& entry) {
    // A speed-up may leave some time over, and then there is nothing to claim yet.
    if (TechtreeManager::Instance().GetState(entry) == ResearchState::Complete)
        ResearchBookings::Claim(entry);
}

/// Shows the card for a speed-up that is booked already.
void ShowSpeedUp(const TechtreeEntryConfig& entry, double seconds) {
    const auto rewards = std::make_shared<PremiumRewardConfig>();
    rewards->SetSpeedup(seconds, {});
    // The callback keeps only a reference, so the entry has to outlive the card.
    ShopOpener::ShowRewards(rewards, Callback<>::Do([&entry] { ClaimIfComplete(entry); }));
}

/// Keeps the id instead of the entry: another savegame may have been loaded before the advertisement ends.
AdButton::RewardHandler RewardHandlerFor(const std::string& research) {
    const auto find = [research] { return TechtreeManager::Instance().GetById(research); };
    return {.Book =
                [find] {
                    const TechtreeEntryConfig* entry = find();
                    // An id that is no longer found makes the booking fail before anything is sped
                    // up.
                    return entry && ResearchBookings::SpeedUpByAd(*entry, kSecondsForAd);
                },
            .Later = [find] { ClaimIfComplete(*find()); }};
}

}  // namespace

void TechtreeUpgradeScreen::Fields(engine::FieldList& f) {
    f.Required(FIELDS(ClickCatcher, CloseButton, infoUI, costUI, progressUI, UpgradeAnimation));

    // Must be in the order of Group's values, since ShowGroup uses them as indices into Groups. A
    // name in the wrong place would bring up the wrong group.
    constexpr const char* groups[] = {"ButtonGroup",
                                      "MaxedGroup",
                                      "NoInternetGroup",
                                      "TimeDiffGroup",
                                      "ResearchInProgressGroup",
                                      "ParentResearchGroup",
                                      "MineralsNeededGroup"};
    for (size_t i = 0; i < kGroups; ++i) f.Required(groups[i], Groups[i]);
    f.Required(FIELDS(CurrentResearchImage, CurrentResearchButton, ParentResearchImage,
                      ParentResearchDescription, ParentResearchButton, MineralShopButton, EventButton,
                      UpgradeButton, ClaimButton, SpeedUpGroup, WatchButton, SpeedUpButton, SpeedUpCostLabel,
                      CrystalUI, FreeUI));
}

void TechtreeUpgradeScreen::OnCreate() {
    using Self = TechtreeUpgradeScreen;
    WhenTapped<&Self::Close>(ClickCatcher, this), WhenTapped<&Self::Close>(CloseButton, this);
    WhenTapped<&Self::OnUpgradeButton>(UpgradeButton, this);
    WhenTapped<&Self::OnClaimButton>(ClaimButton, this);
    SpeedUpButton->Clicked().Add<&Self::OnSpeedUpButton>(this);
    WatchButton->AdClosed.Add<&Self::OnAdClosed>(this);
    WhenTapped<&Self::OnCurrentResearchButton>(CurrentResearchButton, this);
    WhenTapped<&Self::OnParentResearchButton>(ParentResearchButton, this);
    WhenTapped<&Self::OnMineralShopButton>(MineralShopButton, this);
    WhenTapped<&Self::OnEventButton>(EventButton, this);
    costUI->ResearchClicked.Add<&Self::ShowResearch>(this);
}

void TechtreeUpgradeScreen::OnActivate() {
    Listen<&TechtreeUpgradeScreen::OnTechtreeUpdated>(TechtreeManager::Instance().TechtreeUpdated);
}

void TechtreeUpgradeScreen::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    // Without a research there is nothing to fill in, and OnUpdate stops at the same check,
    // because Entry() is needed from here on.
    if (!config->TechtreeConfig) return;
    UpgradeAnimation->Rewind();  // the player may have left for a shop while it played
    // The handler is bound to one research id, so it is replaced whenever the screen is set up.
    WatchButton->SetRewardHandler(RewardHandlerFor(Entry().Id));
    Refresh();
}

// ---- what it shows ----

void TechtreeUpgradeScreen::OnUpdate() {
    if (!config->TechtreeConfig) return;
    // The pictures and texts of a group are set only when the group changes. ShowButtons runs each
    // time, because the price of a speed-up depends on the time left.
    if (const Group now = GroupToShow(); now != group) {
        group = now;
        ShowGroup();
    }
    ShowButtons();
}

void TechtreeUpgradeScreen::Refresh() {
    level = Entry().GetLevel(TransactionDBManager::Instance().ShipData());
    infoUI->SetConfig(Entry());
    const bool isResearched = TechtreeManager::Instance().GetState(Entry()) != ResearchState::None;
    progressUI->Owner().SetActive(isResearched);
    if (isResearched) progressUI->SetCategory(Entry().Category);
    const bool hasNext = !Entry().IsMaxedLevel(level);
    costUI->Owner().SetActive(hasNext && !isResearched);
    // SetConfig needs a next level. While the research runs the costs are filled in too, but stay
    // hidden.
    if (hasNext) costUI->SetConfig(Entry());
    group = GroupToShow();
    ShowGroup();
    ShowButtons();
}

// The order decides which reason the player sees. A maxed research needs neither connection nor
// clock and comes first. A research that is running or complete skips the later checks, which
// matter only for a start. If both a parent and minerals are missing, the parent is shown.
TechtreeUpgradeScreen::Group TechtreeUpgradeScreen::GroupToShow() const {
    const bool isResearched = TechtreeManager::Instance().GetState(Entry()) != ResearchState::None;
    const TechtreeLevel* next = NextLevel(Entry());
    if (!next && !isResearched) return Group::Maxed;
    if (!HasBackendAnswered()) return Group::NoInternet;
    if (!NimbraService::Instance().IsClockRight()) return Group::TimeDiff;
    if (isResearched) return Group::Buttons;
    if (ResearchedBeside(Entry())) return Group::OtherResearch;
    if (MissingParent(Entry())) return Group::ParentNeeded;
    const TransactionDBManager& database = TransactionDBManager::Instance();
    const bool hasMinerals = Entry().CanUpgrade(database.ShipData(), database.Inventory());
    return hasMinerals ? Group::Buttons : Group::MineralsNeeded;
}

void TechtreeUpgradeScreen::ShowGroup() {
    for (size_t i = 0; i < kGroups; ++i) Groups[i]->SetActive(i == static_cast<size_t>(group));
    // Leaves no button armed in a group that has just been hidden.
    if (group != Group::Buttons) Get<ConfirmLayer>()->DisarmButton();
    // GroupToShow has just chosen the group, so ResearchedBeside here and MissingParent below have
    // a result. Calling this with an older choice could dereference null.
    if (group == Group::OtherResearch)
        CurrentResearchImage->SetSprite(AssetCache::Instance().LoadSync(ResearchedBeside(Entry())->Image));
    if (group == Group::ParentNeeded) {
        const auto& [parent, needed] = *MissingParent(Entry());
        ParentResearchImage->SetSprite(AssetCache::Instance().LoadSync(parent->Image));
        ParentResearchDescription->SetText(parent->Name.LocalizedText(), needed);
    }
    if (group == Group::MineralsNeeded) {
        const MainMenu* menus = MainMenu::Instance();
        MineralShopButton->Owner().SetActive(ShopOpener::CanOpen(ShopType::Mineral));
        // Without a main menu there is nowhere to lead to, so the button is hidden.
        EventButton->Owner().SetActive(menus && menus->HasEliteBossMenu());
    }
}

void TechtreeUpgradeScreen::ShowButtons() {
    if (group != Group::Buttons) return;
    const ResearchState state = TechtreeManager::Instance().GetState(Entry());
    UpgradeButton->Owner().SetActive(state == ResearchState::None);
    ClaimButton->Owner().SetActive(state == ResearchState::Complete);
    SpeedUpGroup->SetActive(state == ResearchState::Researching);
    // The price below only makes sense while time is left to skip.
    if (state != ResearchState::Researching) return Get<ConfirmLayer>()->DisarmButton();

    const double price = ResearchBookings::SpeedUpCost(ResearchBookings::TimeLeft(Entry().Category));
    SpeedUpCostLabel->SetText(util::GameUtil::DoubleToFormatedString(price));
    // Exactly one of the two is visible: a price of 0 or less shows FreeUI.
    CrystalUI->SetActive(price > 0);
    FreeUI->SetActive(price <= 0);
}

// ---- research ----

void TechtreeUpgradeScreen::OnUpgradeButton() {
    // The animation is checked first, so a tap while it plays books nothing. If Start fails,
    // neither sound nor refresh follows.
    if (UpgradeAnimation->IsPlaying() || !ResearchBookings::Start(Entry())) return;
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
    Refresh();
}

void TechtreeUpgradeScreen::OnClaimButton() {
    if (!UpgradeAnimation->IsPlaying()) ResearchBookings::Claim(Entry());
}

/// Also called when the new level was claimed after a reward card above this screen.
void TechtreeUpgradeScreen::OnTechtreeUpdated() {
    // Has to be read before Refresh, which overwrites `level`. Going from 2 to 3 plays the
    // animation; an update that leaves it at 2 only refreshes.
    const int before = level;
    Refresh();
    if (level <= before) return;
    UpgradeAnimation->Play();
    if (auto* sound = UpgradeAnimation->Get<engine::AudioSource>()) sound->Play();
}

void TechtreeUpgradeScreen::OnAdClosed(bool earned) {
    // The time itself is booked by the reward handler set in Init; this only shows the card, whose
    // callback claims a completed research.
    if (earned) ShowSpeedUp(Entry(), kSecondsForAd);
}

void TechtreeUpgradeScreen::OnSpeedUpButton() {
    // Nothing is priced or spent unless Tap lets this tap through.
    if (!SpeedUpButton->Tap()) return;
    // Price and seconds are taken from the same reading, so that what is paid matches what is
    // skipped.
    const TimeSpan left = ResearchBookings::TimeLeft(Entry().Category);
    const double price = ResearchBookings::SpeedUpCost(left);
    // Ends here if the player is offered the missing crystals; nothing has been booked by then.
    if (ShopOpener::OfferMissingCrystals(price)) return;
    // Rounded up to cover all the time left: 90.2 seconds become 91. Rounded down, a fraction
    // would remain, and the research would not be complete when the card closes.
    const auto seconds = static_cast<float>(std::ceil(left.Seconds()));
    if (ResearchBookings::SpeedUpForCrystals(Entry(), seconds, price)) ShowSpeedUp(Entry(), seconds);
}

// ---- where it leads ----

void TechtreeUpgradeScreen::LeadTo(const std::string& research) {
    // Links wait until the animation has ended; a tap before that is dropped.
    if (!UpgradeAnimation->IsPlaying()) CallOnce(config->ClosedCallback, research);
}

void TechtreeUpgradeScreen::OnCurrentResearchButton() {
    // Asked again at the tap, since the other research may have ended after the group was shown.
    if (const auto* researched = ResearchedBeside(Entry())) ShowResearch(*researched);
}

void TechtreeUpgradeScreen::OnParentResearchButton() {
    if (const auto* missing = MissingParent(Entry())) ShowResearch(*missing->Parent);
}

void TechtreeUpgradeScreen::OnMineralShopButton() { ShopOpener::Open(ShopType::Mineral, "TechtreeUpgrade"); }

void TechtreeUpgradeScreen::OnEventButton() {
    if (MainMenu* menus = MainMenu::Instance()) menus->ShowEliteBossMenu({});
}

}  // namespace velmora::ui
