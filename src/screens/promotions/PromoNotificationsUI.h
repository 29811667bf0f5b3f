#pragma once

// The place in the HUD for the notifications of running promotions. It shows one at a time, and the next
// after a while. Another component of this class shows the special sales.

#include <vector>

#include "screens/promotions/PromoNotification.h"

namespace velmora::ui {

class PromoNotificationsUI : public engine::Component {
public:
    static constexpr float kSecondsEach = 10;  // of game time

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Content));
        f(FIELDS(SpecialSales));
    }

    void OnActivate() override;
    void OnUpdate() override;

private:
    void updatePromotions();
    void RemoveEnded();
    void AddStarted();
    bool IsListed(const std::string& promotionId) const;
    PromoNotification& Next() const;

    engine::Ref<engine::Object> Content;
    bool SpecialSales = false;

    std::vector<engine::Ref<PromoNotification>> bannerList;
    engine::Ref<PromoNotification> shown;
    float timeElapsed = 0;
};

}  // namespace velmora::ui
