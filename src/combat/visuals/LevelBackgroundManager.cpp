/*
 * Picks a background, has its assets loaded, and then replaces sky, scrolling object, ambient
 * light, fog and lights in one go. A request runs from UpdateSectorBackground through
 * SwitchLevelBackground, which loads, to Show, which swaps; the caller's callback follows the
 * swap. Separately, OnUpdate multiplies two easings, one for jumps and one for the hyper drive,
 * and passes the product on as the scrolling speed.
 */
#include "combat/visuals/LevelBackgroundManager.h"

#include <algorithm>

#include "combat/visuals/LevelBackgroundConfigManager.h"
#include "combat/visuals/SceneLightManager.h"
#include "core/assets/AssetCache.h"
#include "core/config/events/EventConfig.h"
#include "core/scene/EventLevel.h"
#include "core/scene/InterSceneContext.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "rules/EventConfigManager.h"
#include "rules/GameProgressManager.h"

namespace velmora {

using engine::Callback;
using util::SplineEasing;

REGISTER_COMPONENT(LevelBackgroundManager);

namespace {

constexpr float kHyperspeed = 10;

float HyperspeedDuration(bool fastMode) { return fastMode ? 0.3f : 2.0f; }

void SetSurroundings(const LevelBackgroundConfig& config) {
    engine::Surroundings& now = engine::SceneSurroundings::Current();
    now.ambientSky = config.AmbientLight.Sky;
    now.ambientEquator = config.AmbientLight.Equator;
    now.ambientGround = config.AmbientLight.Ground;
    now.ambientIntensity = config.AmbientLight.Intensity;

    const FogConfig& fog = config.Fog;
    // The cast needs the configuration's FogMode to number its modes like engine::FogMode, so a
    // change to one enum must be made in the other too.
    now.fogMode = fog.Enabled ? static_cast<engine::FogMode>(fog.Mode) : engine::FogMode::None;
    if (!fog.Enabled) return;
    now.fogColor = fog.Color;
    // Linear fog is defined by a start and an end distance, the other modes by a density.
    if (fog.Mode == FogMode::Linear)
        now.fogStart = fog.Start, now.fogEnd = fog.End;
    else
        now.fogDensity = fog.Density;
}

void SetLight(SceneLightType type, const SceneLightConfig& config) {
    engine::Light* light = SceneLightManager::Instance().GetLight(type);
    // A scene may lack this light; its settings are then skipped.
    if (!light) return;
    light->Color = config.Color;
    light->Intensity = config.Intensity;
}

}  // namespace

void LevelBackgroundManager::UpdateSectorBackground(Callback<> callback) {
    if (IsEventLevel()) {
        const auto id = util::InterSceneContext::Instance().Get<std::string>(util::SceneKeys::GameEventId);
        const auto event = EventConfigManager::Instance().GetById(id);
        if (event) SwitchLevelBackground(event->GetEventBackground(), std::move(callback));
        return;
    }
    SwitchLevelBackground(ChooseForSector(), std::move(callback));
}

std::shared_ptr<LevelBackgroundConfig> LevelBackgroundManager::ChooseForSector() const {
    // A current sector of 0 or less counts as sector 1.
    const int sector = std::max(GameProgressManager::Instance().CurrentSector(), 1);
    auto candidates = LevelBackgroundConfigManager::Instance().GetBySector(sector);
    // Leaves out the background on show, so that a jump brings a visible change: of A, B and C
    // with B shown, A and C remain. A single candidate is kept even if it is the one on show,
    // because erasing it would leave nothing to choose.
    if (candidates.size() >= 2) std::erase(candidates, currentConfig);
    if (candidates.empty()) return nullptr;
    return engine::TheRandom().OneOf(candidates);
}

void LevelBackgroundManager::SwitchLevelBackground(std::shared_ptr<LevelBackgroundConfig> config,
                                                   Callback<> callback) {
    if (!config) {
        // The jump that waits for the callback must go on.
        engine::LogError("There is no background for this sector; the old one stays.");
        return callback();
    }
    // The random choice is made once, before loading, and captured below. Drawing again in Show
    // could pick an object that was not loaded.
    WeakScrollingBackgroundReference object;
    if (const auto& objects = config->BackgroundObjects; !objects.empty())
        object = engine::TheRandom().OneOf(objects);

    const AnyWeakReference needed[] = {object, config->BackgroundMaterial1, config->BackgroundMaterial2};
    // The first background of a scene is loaded synchronously, so that the scene is never shown without its
    // sky.
    if (!currentConfig) AssetCache::Instance().EnsureSync(needed);
    // The first background passes through here as well, so Show and the callback have only this
    // one path. Until Show runs, the previous background stays in place.
    AssetCache::Instance().Ensure(needed, Callback<>::Do(this, [=, this] {
                                      if (Owner().IsDestroyed()) return;  // the fight ended meanwhile
                                      Show(config, object);
                                      callback();
                                  }));
}

void LevelBackgroundManager::Show(const std::shared_ptr<LevelBackgroundConfig>& config,
                                  const WeakScrollingBackgroundReference& object) {
    ShowPlane(*config);
    // Must come before the reference is overwritten below, since nothing here could reach the old
    // object afterwards.
    if (scrollingBackgroundObj) scrollingBackgroundObj->Destroy();
    // From now on ChooseForSector avoids this background, and later switches no longer load
    // synchronously.
    currentConfig = config;
    const auto shown = AssetCache::Instance().GetObject(object);
    // Null when there is no object to show; OnUpdate then sets the speed of the planes only.
    scrollingBackgroundObj = shown ? &shown->Instantiate() : nullptr;

    SetSurroundings(*config);
    SetLight(SceneLightType::PlayerLight, config->PlayerLight);
    SetLight(SceneLightType::EnemyLight, config->EnemyLight);
    SetLight(SceneLightType::EnvironmentLight, config->EnvironmentLight);
}

void LevelBackgroundManager::ShowPlane(const LevelBackgroundConfig& config) {
    // The planes are created for the first background and then reused; later ones only bring new
    // materials and another base speed.
    if (!scrollingBackgroundPlaneObj)
        scrollingBackgroundPlaneObj = planeTemplate->Instantiate().Get<ScrollingBackgroundPlane>();
    scrollingBackgroundPlaneObj->SetMaterials(config.BackgroundMaterial1, config.BackgroundMaterial2);
    scrollingBackgroundPlaneObj->SetBaseSpeed(config.Speed);
}

void LevelBackgroundManager::OnUpdate() {
    hyperSpeedEasing.Move(TimeManager::DeltaTime());
    baseSpeedEasing.Move(TimeManager::DeltaTime());
    // As a product, both effects can overlap: at the peak of a jump, 10, a drive factor of 1.5
    // gives 15 times the base speed.
    const float factor = hyperSpeedEasing.Value() * baseSpeedEasing.Value();
    if (scrollingBackgroundPlaneObj) scrollingBackgroundPlaneObj->SpeedFactor = factor;
    if (!scrollingBackgroundObj) return;
    if (auto* background = scrollingBackgroundObj->Get<ScrollingBackground>()) background->SetSpeed(factor);
}

void LevelBackgroundManager::HyperspeedInAnim(bool fastMode) {
    // Setting the start value drops whatever an interrupted animation had reached, so this one
    // runs from 1 to 10 and HyperspeedOutAnim from 10 to 1.
    hyperSpeedEasing.Set(1);
    hyperSpeedEasing.To(kHyperspeed, HyperspeedDuration(fastMode), SplineEasing::ExpoIn);
}

void LevelBackgroundManager::HyperspeedOutAnim(bool fastMode) {
    hyperSpeedEasing.Set(kHyperspeed);
    hyperSpeedEasing.To(1, HyperspeedDuration(fastMode), SplineEasing::ExpoOut);
}

}  // namespace velmora
