#include "device/DesktopStore.h"

#include <algorithm>

#include "engine/Digests.h"
#include "engine/Fields.h"
#include "engine/Json.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

namespace velmora {

using engine::Json;

namespace {

/// The content of kOrdersFile.
struct OrderBook {
    std::vector<StorePurchase> Orders;
    void Fields(auto& f) { f("Orders", Orders); }
};

/// Not from the game's random generator: a game started with the same seed would get the same ids again.
std::string NewTransactionId() {
    const auto bytes = engine::RandomBytes(12);
    return bytes ? "DESKTOP-" + engine::HexText(*bytes) : std::string();
}

double Now() { return engine::TheClock().SinceStart(); }

}  // namespace

void DesktopStore::Initialize(std::vector<RegisteredProduct> products,
                              engine::Ref<PurchaseListener> newListener) {
    registered = std::move(products);
    listener = std::move(newListener);
    opensAt = Now() + kSecondsToOpen;
}

const StoreProduct* DesktopStore::FindProduct(const std::string& id) const {
    const auto found = std::ranges::find(products, id, &StoreProduct::Id);
    return found == products.end() ? nullptr : &*found;
}

void DesktopStore::Poll() {
    if (opensAt && Now() >= *opensAt) Open();
    ReportRefused();
    if (payment && Now() >= payment->endsAt) FinishPayment();
    DeliverOrders();
}

void DesktopStore::Open() {
    opensAt = Now() + kSecondsToOpen;
    if (!LoadOrders()) return;  // otherwise the next order would overwrite the paid ones
    opensAt.reset();
    products = shelf();
    std::erase_if(products, [this](const StoreProduct& product) {
        return std::ranges::find(registered, product.Id, &RegisteredProduct::Id) == registered.end();
    });
    if (!listener) return;
    if (products.empty())
        listener->OnInitializeFailed(InitializationFailureReason::NoProductsAvailable);
    else
        listener->OnInitialized(*this);
}

// ---- buying ----

void DesktopStore::InitiatePurchase(const std::string& productId, const std::string& payload) {
    const StoreProduct* product = FindProduct(productId);
    if (!product) return Refuse(productId, PurchaseFailureReason::ProductUnavailable);
    if (isAsking || payment || IsOrdered(productId))
        return Refuse(productId, PurchaseFailureReason::ExistingPurchasePending);
    if (!StoreWindow::Current) return Refuse(productId, PurchaseFailureReason::PurchasingUnavailable);
    isAsking = true;
    StoreWindow::Current->Ask(
        *product, engine::Callback<StoreAnswer>::Do(this, [this, productId, payload](StoreAnswer answer) {
            OnAnswer(productId, payload, answer);
        }));
}

void DesktopStore::ReportRefused() {
    for (const auto& [product, reason] : std::exchange(refused, {}))
        if (listener) listener->OnPurchaseFailed(product, reason);
}

void DesktopStore::OnAnswer(const std::string& productId, const std::string& payload, StoreAnswer answer) {
    if (!std::exchange(isAsking, false)) return;
    if (answer == StoreAnswer::Cancelled) return Refuse(productId, PurchaseFailureReason::UserCancelled);
    payment = {productId, payload, answer, Now() + kSecondsToPay};
}

void DesktopStore::FinishPayment() {
    const Payment paid = *std::exchange(payment, std::nullopt);
    if (paid.answer == StoreAnswer::Declined)
        return Refuse(paid.product, PurchaseFailureReason::PaymentDeclined);
    if (!AddOrder(paid)) return Refuse(paid.product, PurchaseFailureReason::Unknown);
    // The payment takes minutes. The game stops waiting now, and gets the purchase once it is paid.
    if (paid.answer == StoreAnswer::PaidSlowly)
        Refuse(paid.product, PurchaseFailureReason::ExistingPurchasePending);
}

/// False when the order can't be saved. Then nothing was paid.
bool DesktopStore::AddOrder(const Payment& paid) {
    const StoreProduct* product = FindProduct(paid.product);
    const std::string id = NewTransactionId();
    if (!product || id.empty()) return false;
    Json receipt = Json::Object();
    receipt.Append("store", "Desktop");
    receipt.Append("transactionId", id);
    receipt.Append("developerPayload", paid.payload);
    const double wait = paid.answer == StoreAnswer::PaidSlowly ? kSecondsOfSlowPayment : 0;
    orders.push_back({{*product, id, receipt.Write()}, Now() + wait});
    if (SaveOrders()) return true;
    orders.pop_back();
    SaveOrders();  // without the order, which is in the file already if only the fsync failed
    return false;
}

// ---- delivering ----

void DesktopStore::DeliverOrders() {
    const auto isDue = [](const Order& order) { return Now() >= order.arrivesAt; };
    while (listener && !opensAt) {
        const auto next = std::ranges::find_if(orders, isDue);
        if (next == orders.end()) return;
        next->arrivesAt = Now() + kSecondsBetweenDeliveries;  // the next try, if it stays pending
        const StorePurchase purchase = next->purchase;        // a copy: the listener may buy something else
        if (listener->ProcessPurchase(purchase) == PurchaseProcessingResult::Pending) continue;
        std::erase_if(orders, [&](const Order& order) {
            return order.purchase.TransactionId == purchase.TransactionId;
        });
        if (!SaveOrders()) SaveOrders();  // if both fail, it is delivered again after the next start
    }
}

bool DesktopStore::IsOrdered(const std::string& productId) const {
    return std::ranges::any_of(orders,
                               [&](const Order& order) { return order.purchase.Product.Id == productId; });
}

/// A slow payment that hadn't ended when the game was closed counts as paid. False when the file can't be
/// read; then the orders in memory stay.
bool DesktopStore::LoadOrders() {
    engine::Files& files = engine::TheFiles();
    if (!files.Exists(kOrdersFile)) return true;
    const auto bytes = files.Read(kOrdersFile);
    if (!bytes) return false;
    orders.clear();
    const auto json = Json::Parse(engine::AsText(*bytes));
    if (!json) return SetAside(files, kOrdersFile);
    OrderBook book;
    engine::ReadRecord(book, *json);
    for (StorePurchase& purchase : book.Orders)
        if (!purchase.TransactionId.empty()) orders.push_back({std::move(purchase)});
    return true;
}

bool DesktopStore::SaveOrders() const {
    OrderBook book;
    for (const Order& order : orders) book.Orders.push_back(order.purchase);
    engine::Files& files = engine::TheFiles();
    return ReplaceFile(files, kOrdersFile, engine::BytesOf(engine::WriteRecord(book).Write())) &&
           files.Sync(kOrdersFile);
}

}  // namespace velmora
