#pragma once

#include "engine/Template.h"
#include "screens/friends/MailboxSubUI.h"

namespace velmora::ui {

/// A friend's gift of friend tokens in the mailbox.
class FriendTokenGiftEntryUI : public MailboxSubUI {
public:
    void Fields(engine::FieldList& f) {
        MailboxSubUI::Fields(f);
        f.Required(FIELDS(Count, Takebutton, HudParticle, HudParticleImage));
    }
    void SetData(std::shared_ptr<const MailboxManager::MailboxObj> message) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnTake();

    engine::Ref<LocalizableText> Count;
    engine::Ref<TutorialAwareButton> Takebutton;
    std::shared_ptr<engine::Template> HudParticle;  // flies to the game menu's button
    std::shared_ptr<engine::Sprite> HudParticleImage;
};

}  // namespace velmora::ui
