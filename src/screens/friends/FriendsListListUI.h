#pragma once

// The player's friends, the strongest first, and below them the players who were invited. The player can send
// each friend one gift a day. Friends can only be removed in a separate mode, to prevent mistakes.

#include "screens/friends/FriendsPanelUI.h"
#include "ui/Ask.h"

namespace velmora::ui {

class FriendsListListUI : public FriendsPanelUI {
public:
    enum class Mode { Default, Delete };

    void Fields(engine::FieldList& f) {
        FriendsPanelUI::Fields(f);
        f.Required(FIELDS(FriendsCount, ModeButton, Invites, NoFriends, HudParticle, HudParticleImage,
                          MaxDeletes, MaxGift, WarnRemove, WarnAbort));
    }
    void onShow() override;

    void OnCreate() override;
    void OnUpdate() override;

private:
    void updateUI();
    void AddEntries(std::vector<std::string> ids, FriendEntryUI::Mode entryMode);
    void onDataUpdated() { isOutdated = true; }
    void onModeButton();
    void onGift(FriendEntryUI& entry);
    void onRemoveButton(FriendEntryUI& entry);
    void onFriendRemove(const std::string& userId);
    void onAbortInvite(const std::string& userId);
    /// Asks about that user, and calls the member function when the player says yes.
    void AskAbout(const std::string& userId, const Question& question,
                  void (FriendsListListUI::*work)(const std::string&));

    engine::Ref<LocalizableText> FriendsCount;
    engine::Ref<TutorialAwareButton> ModeButton;
    engine::Ref<engine::Object> Invites;            // the header above the invited players
    engine::Ref<engine::Object> NoFriends;          // in the place of an empty list
    std::shared_ptr<engine::Template> HudParticle;  // flies to the counter of friend tokens
    std::shared_ptr<engine::Sprite> HudParticleImage;
    Warning MaxDeletes, MaxGift;
    Question WarnRemove, WarnAbort;

    Mode mode = Mode::Default;
    bool isOutdated = false;  // profiles have arrived; several in a frame cause only one redraw
};

}  // namespace velmora::ui
