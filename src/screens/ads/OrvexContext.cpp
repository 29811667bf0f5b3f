/*
 * Puts a promotion on top of the running scene. ShowXPromo mutes and stops the game first, and the
 * close callback undoes both before it passes the result to the caller. That callback is therefore
 * the one way back to a running game, and it also has to run when no promotion could be created.
 */
#include "screens/ads/OrvexContext.h"

#include "core/audio/AudioManager.h"
#include "core/time/TimeManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(OrvexContext);

using engine::Callback;

void OrvexContext::OnCreate() {
    SingleComponent::OnCreate();
    // An object that was destroyed during the base's OnCreate must not become the handler.
    if (!Owner().IsDestroyed()) OrvexRewardedAdManager::Instance().SetPromoHandler(this);
}

void OrvexContext::ShowXPromo(const OrvexService::AdConfiguration& ad, Callback<bool> closed) {
    AudioManager::Instance().MuteMaster(true);
    TimeManager::Instance().SetTimeFactor(0);

    const auto config = std::make_shared<XPromoConfig>();
    config->adConfig = ad;
    config->CloseCallback =
        Callback<bool>::Do([context = engine::Ref<OrvexContext>(this), closed](bool wasTapped) {
            // The context may be gone by the time the promotion closes; sound and time are
            // restored even then.
            if (context) context->Close();
            AudioManager::Instance().MuteMaster(false);
            TimeManager::Instance().HandleMenuScreenPopEvent();
            closed(wasTapped);
        });
    promoInstance = promoPrefab->Instantiate(&Owner()).Get<XPromoVelmoraUI>();
    if (!promoInstance) return std::exchange(config->CloseCallback, {})(false);
    promoInstance->Init(config);
    promoInstance->Show(true);
}

void OrvexContext::Close() {
    // The promotion's own OnDestroy can lead here, when its object is already destroyed and needs
    // no second removal.
    if (!promoInstance || promoInstance->Owner().IsDestroyed()) return;
    promoInstance->OnHide(true);
    promoInstance->Owner().Destroy();
    promoInstance = nullptr;
}

}  // namespace velmora::ui
