#include "screens/StoreQuestion.h"

#include <utility>

#include "core/texts/TextTable.h"
#include "engine/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

namespace velmora::ui {

REGISTER_COMPONENT(StoreQuestion);

using engine::Callback;

namespace {

constexpr int kQuestionOrder = 85;  // above the canvas that waits for the store

constexpr struct {
    StoreAnswer answer;
    const char* name;
} kCards[] = {{StoreAnswer::Paid, "store.goodCard"},
              {StoreAnswer::Declined, "store.badCard"},
              {StoreAnswer::PaidSlowly, "store.slowCard"}};

}  // namespace

void StoreQuestion::Fields(engine::FieldList& f) {
    f.Required("ClickCatcher", ClickCatcher);
    f.Required("CancelButton", CancelButton);
    f.Required("BuyButton", BuyButton);
    f.Required("CardButton", CardButton);
    f.Required("CardLabel", CardLabel);
    f.Required("Product", Product);
    f.Required("Price", Price);
}

void StoreQuestion::OnCreate() {
    ClickCatcher->Clicked.Add<&StoreQuestion::OnCancel>(this);
    CancelButton->Clicked.Add<&StoreQuestion::OnCancel>(this);
    BuyButton->Clicked.Add<&StoreQuestion::OnBuy>(this);
    CardButton->Clicked.Add<&StoreQuestion::OnNextCard>(this);
    ShowCard(0);
    backKey.emplace();
}

void StoreQuestion::OnUpdate() {
    if (engine::Input::Current().BackReleased()) OnCancel();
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
    Owner().Parent()->Destroy();  // with the canvas that was made for it
}

void StoreQuestions::Ask(const StoreProduct& product, Callback<StoreAnswer> answer) {
    const auto source = engine::Assets::Load<engine::Template>("screens/StoreQuestion");
    if (!source) return answer(StoreAnswer::Cancelled);
    engine::Object& canvas = engine::Object::Create("Store");
    canvas.Add<engine::Canvas>().SetOrder(kQuestionOrder);
    source->Instantiate(&canvas).Get<StoreQuestion>()->Ask(product, std::move(answer));
}

}  // namespace velmora::ui
