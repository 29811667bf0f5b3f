#pragma once

// A chest of minerals that is opened with keys, at the second tap. The kinds of minerals in it are random.

#include <array>
#include <vector>

#include "core/ItemTypes.h"
#include "screens/rewards/ChestRewardScreen.h"
#include "ui/Ask.h"
#include "ui/ConfirmButton.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class MineralChestUI : public engine::Component {
public:
    enum class NotEnoughKeyDestination : int32_t { PremiumShop, EventScreen };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Description, CostImage, CostLabel));
        f(FIELDS(TrackingId, CostItem, CostAmount, NotEnoughKeys, Destination));
        f("Tier1", Tiers[0]), f("Tier2", Tiers[1]), f("Tier3", Tiers[2]);
        f.Required(FIELDS(RewardScreen, Box));
        f(FIELDS(TierLabels));
    }
    void OnActivate() override;

private:
    void OnClicked();
    /// Without enough keys the button looks disabled; a tap then tells where to get some.
    void UpdateButton();
    int MissingKeys() const;
    void WarnOfMissingKeys();
    void OpenKeySource() const;
    bool HasKeySource() const;
    void Open();

    engine::Ref<ConfirmButton> Button;
    engine::Ref<LocalizableText> Description;
    std::string TrackingId;
    engine::Ref<engine::Image> CostImage;
    engine::Ref<engine::Text> CostLabel;
    ConsumableItemType CostItem = ConsumableItemType::None;
    int CostAmount = 0;
    Question NotEnoughKeys;
    NotEnoughKeyDestination Destination = NotEnoughKeyDestination::PremiumShop;
    std::array<int, 3> Tiers{};  // dust, shards and cores
    std::vector<engine::Ref<engine::Text>> TierLabels;
    ScreenReference<ChestRewardConfig> RewardScreen;
    std::shared_ptr<engine::Template> Box;  // the chest that RewardScreen shows
};

}  // namespace velmora::ui
