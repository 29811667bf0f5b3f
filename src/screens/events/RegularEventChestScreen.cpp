#include "screens/events/RegularEventChestScreen.h"

#include "actions/EventRewardTransactions.h"
#include "core/config/items/ItemConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/ItemManager.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

using engine::Callback;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(RegularEventChestScreen);

namespace {

int TakenRewards(const EventConfig& event) {
    return TransactionDBManager::Instance().Statistics().events.GetTakenReward(event.Id);
}
const EventReward* NextReward(const EventConfig& event) { return event.GetReward(TakenRewards(event)); }

}  // namespace

void RegularEventChestScreen::OnCreate() {
    EventScreen::OnCreate();
    WhenTapped<&RegularEventChestScreen::onTakeButton>(TakeButton, this);
    WhenTapped<&RegularEventChestScreen::OnShop>(ShopButton, this);
}

void RegularEventChestScreen::Init(const ScreenConfigPtr& given) {
    EventScreen::Init(given);
    if (BalanceUI) BalanceUI->SetItemType(Event().Token);
    if (!boxInstance.Show(AssetCache::Instance().LoadSync(Event().Box3dObject), *RenderImage)) return;
    Listen<&RegularEventChestScreen::OnBoxChanged>(boxInstance->StateChanged);
    updateUI();
}

void RegularEventChestScreen::onObjectReleased(engine::Object& released) {
    EventScreen::onObjectReleased(released);
    boxInstance.Release();
    cachedReward.clear();
}

void RegularEventChestScreen::updateUI() {
    if (Hint) Hint->SetActive(true);
    const EventReward* next = NextReward(Event());
    if (!next) return boxInstance->SetPrice("");
    boxInstance->SetPrice(util::GameUtil::DoubleToFormatedString(next->NeededTokens));
    if (WalletManager::Instance().GetItemCount(Event().Token) >= next->NeededTokens)
        boxInstance->MarkUnlocked();
}

void RegularEventChestScreen::onTakeButton() {
    if (!NextReward(Event()) || !boxInstance.Is(ChristmasBox3D::BoxState::Closed)) return;
    cachedReward = TakeReward(Event());
    if (cachedReward.empty()) {
        boxInstance->Wobble();
        NotEnoughKeys->Pulse({});
    } else {
        WalletManager::Instance().NotifyInventoryChanged();
        if (Hint) Hint->SetActive(false);
        boxInstance->SetPrice("");
        boxInstance->Open();
    }
}

std::vector<EventRewardEntry> RegularEventChestScreen::TakeReward(const EventConfig& event) {
    const EventReward* next = NextReward(event);
    if (!next) return {};
    std::vector<EventRewardEntry> reward = next->GetRewards(TransactionDBManager::Instance().ShipData());
    transaction::TakeEventRewardTransaction_v2 taken(event.Id, event.Id, TakenRewards(event));
    taken.SetUsedTokens(event.Token, next->NeededTokens);
    for (const EventRewardEntry& entry : reward) {
        const int amount = engine::ToInteger<int>(entry.Amount);
        if (entry.Type == EventRewardType::ShipParts && entry.ShipPart)
            taken.AddFragments(entry.ShipPart->Id, amount);
        else if (entry.Type == EventRewardType::Items)
            taken.AddItem(entry.ItemType, amount);
        else if (entry.Type == EventRewardType::Currency)
            taken.AddCurrency(entry.Currency, entry.Amount);
    }
    if (!TransactionDBManager::Instance().ApplyTransaction(taken)) return {};
    return reward;
}

void RegularEventChestScreen::OnBoxChanged(ChristmasBox3D::BoxState state) {
    if (state == ChristmasBox3D::BoxState::Opened) ShowReward();
    if (state == ChristmasBox3D::BoxState::Closed) updateUI();  // now with the price of the next reward
}

namespace {

void AddTo(MultiRewardConfig& shown, const EventRewardEntry& entry) {
    const ItemManager& items = ItemManager::Instance();
    const auto add = [&](const ItemConfig* item, std::function<void()> action) {
        if (item)
            shown.AddReward(item->Image, entry.Amount, item->HudParticle, item->HudParticleTarget, false,
                            std::move(action));
    };
    if (entry.Type == EventRewardType::Items) {
        add(items.GetConfigByType(entry.ItemType),
            [] { WalletManager::Instance().NotifyInventoryChanged(); });
    } else if (entry.Type == EventRewardType::Currency) {
        add(items.GetConfigByType(entry.Currency),
            [entry] { WalletManager::Instance().IncreasedEvent(entry.Currency)(entry.Amount); });
    } else if (const ItemConfig* fragment = items.ShipPartConfig();
               fragment && entry.Type == EventRewardType::ShipParts && entry.ShipPart) {
        shown.AddReward(AssetCache::Instance().LoadSync(entry.ShipPart->PartIcon), entry.Amount,
                        fragment->HudParticle, fragment->HudParticleTarget, true,
                        [] { ShipManager::Instance().NotifyShipFragmentsChanged(); });
    }
}

}  // namespace

void RegularEventChestScreen::ShowReward() {
    const auto shown = std::make_shared<MultiRewardConfig>();
    for (const EventRewardEntry& entry : cachedReward) AddTo(*shown, entry);
    shown->ClosedCallback = Callback<>::Do(this, [this] {
        cachedReward.clear();
        if (boxInstance) boxInstance->Close();
    });
    OpenScreen(MultiRewardFX, shown, &MultiRewardConfig::ClosedCallback, kAboveMenu);
}

void RegularEventChestScreen::OnShop() { ShopOpener::Open(ShopType::Premium, "Christmas_Chest"); }

}  // namespace velmora::ui
