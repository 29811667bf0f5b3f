#pragma once

// A stop on the map of an event: a boss, or a treasure.

#include "ui/Highlight.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class BossMapV2EntryUI : public engine::Component {
public:
    enum class States : int32_t { Completed, Current, Uncompleted };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Picture));
        f(FIELDS(Highlight, BossActiveImg, BossDefeatedImg));
    }
    engine::Event<int> Clicked;  // with its place on the map, counted from 0

    void SetIdx(int place) { idx = place; }
    void SetPicture(const std::shared_ptr<engine::Sprite>& boss) { Picture->SetSprite(boss); }
    States State() const { return state; }
    void SetState(States next);

    void OnActivate() override { Listen<&BossMapV2EntryUI::OnTap>(Button->Clicked); }

private:
    void OnTap() { Clicked(idx); }

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Image> Picture;
    engine::Ref<engine::Object> Highlight, BossActiveImg, BossDefeatedImg;
    int idx = 0;
    States state = States::Uncompleted;
};

}  // namespace velmora::ui
