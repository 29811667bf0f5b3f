/*
 * Counts an advertisement's seconds down on a canvas of its own and reports through a callback
 * whether it was watched to the end. ShowRewardedAd builds the screen and passes the callback on,
 * and closing or destroying the screen answers it. Meanwhile loadedAt holds back the next one.
 */
#include "screens/AdBreak.h"

#include <algorithm>
#include <cmath>

#include "core/config/InitializorFunctionsConfig.h"
#include "engine/Platform.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

namespace velmora::ui {

REGISTER_COMPONENT(AdBreak);
REGISTER_INITIALIZER(DesktopAds, InitAdLib);

using engine::Callback;

namespace {
constexpr int kAdOrder = 85;  // above the canvas that waits for the store
}

void AdBreak::OnUpdate() {
    if (engine::Input::Current().BackReleased()) return Close();
    watched = std::min(watched + engine::World::Current().FrameTime(), Seconds);
    // Rounded up, so that after 4.2 of 5 seconds it still shows 1.
    Countdown->SetText(static_cast<int>(std::ceil(Seconds - watched)));
    Progress->SetFillAmount(watched / Seconds);
    const bool isOver = watched >= Seconds;
    Countdown->Owner().SetActive(!isOver);
    Earned->SetActive(isOver);
}

void AdBreak::Close() {
    // Fetched before Answer, because the callback may already destroy this object.
    const engine::Ref<engine::Object> canvas = Owner().Parent();
    Answer();
    if (canvas) canvas->Destroy();  // it was made for this
}

void DesktopAds::InitAdLib(Callback<> ready) {
    // Static, because it is registered by its address and must outlive this call.
    static DesktopAds ads;
    ads.loadedAt = 0;
    RewardedAdsManager::Instance().RegisterAdLibrary(&ads);
    ready();
}

bool DesktopAds::RewardedAdAvailable() const { return engine::TheClock().SinceStart() >= loadedAt; }

void DesktopAds::ShowRewardedAd(Callback<bool> callback) {
    const auto source = engine::Assets::Load<engine::Template>("screens/AdBreak");
    if (!source) return callback(false);
    // Counted from the beginning of this one: if it starts at 100, the next is ready at 115.
    loadedAt = engine::TheClock().SinceStart() + kSecondsToLoad;
    engine::Object& canvas = engine::Object::Create("Advertisement");
    canvas.Add<engine::Canvas>().SetOrder(kAdOrder);
    source->Instantiate(&canvas).Get<AdBreak>()->Begin(std::move(callback));
}

}  // namespace velmora::ui
