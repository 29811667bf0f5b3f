#include "screens/StoreQuestion.h"

#include <utility>

#include "core/texts/TextTable.h"

namespace velmora::ui {

REGISTER_COMPONENT(StoreQuestion);

using engine::Callback;

namespace {

constexpr struct {
    StoreAnswer answer;
    const char* name;
} kCards[] = {{StoreAnswer::Paid, "store.goodCard"},
              {StoreAnswer::Declined, "store.badCard"},
              {StoreAnswer::PaidSlowly, "store.slowCard"}};

}  // namespace

void StoreQuestion::Fields(engine::FieldList& f) {
    f.Required(FIELDS(ClickCatcher, CancelButton, BuyButton, CardButton, CardLabel, Product, Price));
}

void StoreQuestion::OnCreate() {
    DeviceWindow::OnCreate();
    ClickCatcher->Clicked.Add<&StoreQuestion::OnCancel>(this);
    CancelButton->Clicked.Add<&StoreQuestion::OnCancel>(this);
    BuyButton->Clicked.Add<&StoreQuestion::OnBuy>(this);
    CardButton->Clicked.Add<&StoreQuestion::OnNextCard>(this);
    ShowCard(0);
}

void StoreQuestion::Ask(const StoreProduct& product, Callback<StoreAnswer> callback) {
    answer = std::move(callback);
    Product->SetText(product.LocalizedTitle);
    Price->SetText(product.LocalizedPriceString);
}

void StoreQuestion::OnBuy() { Answer(kCards[card].answer); }

void StoreQuestion::ShowCard(int next) {
    card = next;
    CardLabel->SetText(TextOf(kCards[card].name));
}

void StoreQuestion::Answer(StoreAnswer given) {
    if (!answer) return;
    std::exchange(answer, {})(given);
    CloseWindow();
}

void StoreQuestions::Ask(const StoreProduct& product, Callback<StoreAnswer> answer) {
    auto* question = DeviceWindow::Open<StoreQuestion>("screens/StoreQuestion", "Store");
    question ? question->Ask(product, std::move(answer)) : answer(StoreAnswer::Cancelled);
}

}  // namespace velmora::ui
