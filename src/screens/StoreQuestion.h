#pragma once

// The window in which the store of a desktop asks whether the player really buys. It belongs to the store and
// not to the game: it lies above everything, and no tutorial keeps the player from saying no.

#include <optional>

#include "core/BackKey.h"
#include "device/DesktopStore.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class StoreQuestion : public engine::Component {
public:
    void Fields(engine::FieldList& f);
    void Ask(const StoreProduct& product, engine::Callback<StoreAnswer> answer);

    void OnCreate() override;
    void OnUpdate() override;
    /// Also when the scene is left meanwhile.
    void OnDestroy() override { Answer(StoreAnswer::Cancelled); }

private:
    void OnBuy();
    void OnCancel() { Answer(StoreAnswer::Cancelled); }
    void OnNextCard() { ShowCard((card + 1) % 3); }
    void ShowCard(int next);
    void Answer(StoreAnswer given);

    engine::Ref<engine::Button> ClickCatcher, CancelButton, BuyButton, CardButton;
    engine::Ref<engine::Text> CardLabel, Product, Price;
    engine::Callback<StoreAnswer> answer;
    int card = 0;
    std::optional<BackKey::Hold> backKey;  // the screens below don't hear it; a template takes it from nobody
};

class StoreQuestions : public engine::Living, public StoreWindow {
public:
    void Ask(const StoreProduct& product, engine::Callback<StoreAnswer> answer) override;
};

}  // namespace velmora::ui
