#pragma once

// The place among the notices of the fight where promotions announce themselves. It shows one of them at a
// time and goes on to the next after a while. A second such place shows the special sales.

#include <vector>

#include "screens/promotions/PromoNotification.h"

namespace velmora::ui {

class PromoNotificationsUI : public engine::Component {
public:
    static constexpr float kSecondsEach = 10;  // of the fight

    void Fields(engine::FieldList& f) { f.Required("Content", Content), f("SpecialSales", SpecialSales); }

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
