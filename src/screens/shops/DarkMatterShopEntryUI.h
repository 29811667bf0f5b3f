#pragma once

// A slot of the dark-matter shop: a level of a boost, what it brings and what it costs. One tap buys; the
// slot then fades out and comes back with its next offer.

#include <optional>

#include "engine/animation/Animation.h"
#include "engine/ui/Image.h"
#include "rules/BoostManager.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class DarkMatterShopEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, NameLabel, LevelLabel, ValueLabel, CostLabel, Button, FadeInAnim,
                          FadeOutanim, Lock, LevelBefore));
    }
    engine::Event<DarkMatterShopEntryUI&> Clicked;

    /// None leaves the slot empty.
    void SetOffer(std::optional<PermanentBoostShopEntry> newOffer);
    const std::optional<PermanentBoostShopEntry>& Offer() const { return offer; }
    /// After the purchase. Nothing can be bought here until the next offer has come in.
    void Replace(std::optional<PermanentBoostShopEntry> next);

    void OnActivate() override;
    void OnUpdate() override;

private:
    void ShowOffer();
    void UpdateButton();
    void OnClicked() { Clicked(*this); }

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> NameLabel, ValueLabel, CostLabel;
    engine::Ref<LocalizableText> LevelLabel;
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Object> Lock;          // until the level before it is bought
    engine::Ref<LocalizableText> LevelBefore;  // the number of that level
    std::shared_ptr<engine::AnimationClip> FadeInAnim, FadeOutanim;

    enum class Change { None, Leaves, Comes };
    Change change = Change::None;
    std::optional<PermanentBoostShopEntry> offer;
};

}  // namespace velmora::ui
