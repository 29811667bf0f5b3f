#pragma once

// The game service's own window with the list of the best pilots, or with the player's awards.

#include <memory>

#include "device/DesktopGameService.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "screens/DeviceWindow.h"
#include "screens/achievements/AchievementBadgeUI.h"

namespace velmora::ui {

/// A line of the list of pilots.
class RankedPilotUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Place, Name, Score, Own)); }
    void Show(const RankedPilot& pilot);

private:
    engine::Ref<engine::Text> Place, Name, Score;
    engine::Ref<engine::Object> Own;  // marks the player
};

/// A line of the list of awards.
class ReachedAwardUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Badge, Name)); }
    void Show(const AchievementConfig& achievement, AchievementRank rank);

private:
    engine::Ref<AchievementBadgeUI> Badge;
    engine::Ref<engine::Text> Name;
};

class GameServiceScreen : public DeviceWindow {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, CloseButton, Title, Notice, Empty, Content, PilotRow, AwardRow));
    }
    void OnCreate() override;

    void ShowPilots(const std::vector<RankedPilot>& pilots);
    void ShowAwards(const std::vector<std::string>& awards);
    void ShowNotice(const char* text);

private:
    void OnBackKey() override { CloseWindow(); }

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<engine::Text> Title, Notice;
    engine::Ref<engine::Object> Content, Empty;  // Empty replaces the list when it has no rows
    std::shared_ptr<engine::Template> PilotRow, AwardRow;
};

class GameServiceScreens : public engine::Living, public GameServiceWindow {
public:
    void ShowPilots(const std::vector<RankedPilot>& pilots) override {
        if (auto* screen = Open()) screen->ShowPilots(pilots);
    }
    void ShowAwards(const std::vector<std::string>& awards) override {
        if (auto* screen = Open()) screen->ShowAwards(awards);
    }
    void ShowNoAnswer() override {
        if (auto* screen = Open()) screen->ShowNotice("signins.noAnswer");
    }

private:
    static GameServiceScreen* Open() {
        return DeviceWindow::Open<GameServiceScreen>("screens/GameService", "GameService");
    }
};

}  // namespace velmora::ui
