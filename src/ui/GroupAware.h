#pragma once

// Components that show something only to the players of one A/B test group, or, with Not, to all others.

#include "engine/Object.h"

namespace velmora {

class ABGroupAware : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(ABGroup, Not)); }

    std::string ABGroup;
    bool Not = false;

protected:
    bool IsMeant() const;
};

class ABGroupAwareUI : public ABGroupAware {
public:
    void Fields(engine::FieldList& f) {
        ABGroupAware::Fields(f);
        f.Required(FIELDS(UI));
    }
    void OnStart() override { UI->SetActive(IsMeant()); }

    engine::Ref<engine::Object> UI;
};

/// Plays the animation of its object again and again for these players.
class ABGroupAwareAnimation : public ABGroupAware {
public:
    void OnCreate() override;
    void OnUpdate() override;
};

}  // namespace velmora
