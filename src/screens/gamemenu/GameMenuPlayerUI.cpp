/*
 * Fills the panel in Reset and lets go of the ship in onObjectReleased, since the panel is pooled
 * and reused. The ship is a pooled object of its own, whose camera feeds Image. A new name travels
 * from the text field into a transaction, and the field is then filled again from GameContext,
 * while shownName keeps what was last displayed for comparison. The hangar's conditions are
 * checked again at the tap.
 */
#include "screens/gamemenu/GameMenuPlayerUI.h"

#include "actions/ProfileTransactions.h"
#include "core/config/GlobalConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/pools/PooledObjectManager.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "level/LevelContext.h"
#include "rules/BoostManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/ProgressUtil.h"
#include "rules/ShipPartManager.h"
#include "ui/ShopOpener.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuPlayerUI);

namespace {

/// Whether the player can still buy the boost: it isn't owned yet, and there is a shop that sells it.
bool IsOffered(PermanentPremiumBoostType boost) {
    return !BoostManager::Instance().HasPremiumBoost(boost) && ShopOpener::CanOpen(ShopType::Premium);
}

// The unlock sector itself suffices: with 20 as HangarUnlockSector, a highest sector of 20 opens
// the hangar and 19 doesn't.
bool IsHangarOpen() {
    return GameProgressManager::Instance().HighestSector() >=
           GlobalConfig::Instance().ShipFragments.HangarUnlockSector;
}

}  // namespace

void GameMenuPlayerUI::OnCreate() {
    EditNameButton->Clicked.Add<&GameMenuPlayerUI::onEditNameButton>(this);
    HangarButton->Button->Clicked.Add<&GameMenuPlayerUI::onHangarButton>(this);
    DoubleCreditsButton->Clicked.Add<&GameMenuPlayerUI::onPremiumBoostIcon>(this);
    DoubleDamageButton->Clicked.Add<&GameMenuPlayerUI::onPremiumBoostIcon>(this);
    Name->Done.Add<&GameMenuPlayerUI::OnNameWritten>(this);
    Name->Cancelled.Add<&GameMenuPlayerUI::ShowName>(this);
}

void GameMenuPlayerUI::Reset() {
    ShowShip();
    ShowName();
    ShowProgress();
}

void GameMenuPlayerUI::onObjectReleased(engine::Object&) {
    // The image lets go of the camera before its ship returns to the pool, where another user may
    // get it.
    Image->Show(nullptr);
    if (shipInstance) PooledObjectManager::Instance().ReleaseObject(shipInstance->Owner());
    shipInstance = nullptr;
}

void GameMenuPlayerUI::ShowShip() {
    shipInstance = PooledObjectManager::Instance().GetObject<GameMenuShip>(Ship);
    if (shipInstance) Image->Show(shipInstance->Camera.Get());
}

// Called by Reset alone, so these values and button states stay as they are until the next Reset.
void GameMenuPlayerUI::ShowProgress() {
    UserID->SetText(GameContext::UserHandle());
    HighestSector->SetText(std::to_string(GameProgressManager::Instance().HighestSector()));
    Power->SetText(util::GameUtil::DoubleToText(ProgressUtil::GetPowerFigure()));
    HangarButton->SetState(IsHangarOpen());
    HangarButton->SetBadge(ShipPartManager::Instance().HasNewPart());
    DoubleCreditsButton->SetInteractable(IsOffered(PermanentPremiumBoostType::CreditsDoubler));
    DoubleDamageButton->SetInteractable(IsOffered(PermanentPremiumBoostType::DamageDoubler));
}

// ---- the name ----

void GameMenuPlayerUI::ShowName() { Name->SetText(shownName = GameContext::Instance().PlayerName()); }

void GameMenuPlayerUI::OnNameWritten(const std::string& name) {
    // An unchanged name isn't saved: it may be the default for players who haven't chosen one.
    if (!name.empty() && name != shownName)
        TransactionDBManager::Instance().ApplyTransaction(transaction::SetPlayerNameTransaction(name));
    // Also runs after an empty, unchanged or failed entry: the field returns to the stored name,
    // and shownName follows it.
    ShowName();
}

// ---- to the hangar and the shop ----

void GameMenuPlayerUI::onHangarButton() {
    // Checked first, so a player who hasn't unlocked the hangar gets this warning even during a
    // boss fight.
    if (!IsHangarOpen()) return Warn(HangarLockedScreen);
    const LevelContext* level = LevelContext::Instance();
    // Any state but LevelEnemies is refused, and so is the absence of a level.
    if (!level || level->State() != LevelState::LevelEnemies) return Warn(NoHangarDuringBossScreen);
    Lifecycle::Instance().switchState(LifecycleState::Hangar);
}

void GameMenuPlayerUI::Warn(const Warning& warning) { OpenScreen(warning, {.IsOverlay = true}); }

void GameMenuPlayerUI::onPremiumBoostIcon() { ShopOpener::Current->OpenPromoShop(true, true, {}); }

}  // namespace velmora::ui
