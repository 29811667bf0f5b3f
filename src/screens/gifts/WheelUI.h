#pragma once

// The wheel of fortune itself. It shows what each of its fields gives, turns until the drawn field stands
// below the pointer, and afterwards shrinks, turns back and grows again.

#include "core/config/shop/WheelOfFortuneEntryList.h"
#include "engine/animation/Animation.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class WheelFieldUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Icon, Amount)); }
    void Show(const GenericRewardEntry& reward);

private:
    engine::Ref<engine::Image> Icon;
    engine::Ref<engine::Text> Amount;
};

class WheelUI : public engine::Component {
public:
    enum class WheelUIState { Stopped, Spinning, ScaleDown, ScaleUp };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(animationComp, WheelObject, ScaleDown, ScaleUp, Entries, WheelFields));
        f(FIELDS(Ticking));
    }

    engine::Event<> SpinEnded;

    WheelUIState State() const { return state; }
    const WheelOfFortuneEntry& Draw(float random) const { return Entries->Draw(random); }
    void SpinWheel(const WheelOfFortuneEntry& drawn);
    void Reset();

    void OnActivate() override;
    void OnUpdate() override;

private:
    void Play(const std::shared_ptr<engine::AnimationClip>& clip, WheelUIState next);
    /// Plays a sound for each field that passes the pointer.
    void Tick();

    engine::Ref<engine::Animation> animationComp;
    engine::Ref<engine::Object> WheelObject;
    std::shared_ptr<engine::AnimationClip> ScaleDown, ScaleUp;
    std::shared_ptr<WheelOfFortuneConfig> Entries;
    std::vector<engine::Ref<WheelFieldUI>> WheelFields;  // in the order of the entries
    engine::Ref<engine::AudioSource> Ticking;

    WheelUIState state = WheelUIState::Stopped;
    int fieldAtPointer = 0;
};

}  // namespace velmora::ui
