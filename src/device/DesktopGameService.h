#pragma once

// The game service of a desktop. Players sign in with their pilot's pass, and the backend stores leaderboards
// and achievements. What can't be sent to it at once is sent later, as long as the game runs.

#include <memory>
#include <vector>

#include "device/GameService.h"
#include "device/PilotPass.h"

namespace velmora {

struct RankedPilot {
    int64_t place = 0;
    std::string name;
    int64_t score = 0;
    bool isYou = false;
    void Fields(auto& f) { f("place", place), f("name", name), f("score", score), f("isYou", isYou); }
};

/// The service's own window, above everything that the game shows.
class GameServiceWindow {
public:
    virtual ~GameServiceWindow() = default;
    static inline engine::Ref<GameServiceWindow> Current;

    virtual void ShowPilots(const std::vector<RankedPilot>& pilots) = 0;
    virtual void ShowAwards(const std::vector<std::string>& awards) = 0;
    virtual void ShowNoAnswer() = 0;
};

class DesktopGameService : public engine::Living, public GameService {
public:
    /// Takes the id of the leaderboard that ShowLeaderboards shows.
    explicit DesktopGameService(std::string leaderboard);

    void SetListener(engine::Ref<GameServiceListener> to) override { listener = std::move(to); }
    bool IsInstalled() const override { return !PilotPass::Backend.empty(); }
    bool CanBeInstalled() const override { return false; }
    void SetWebClientId(const std::string& id) override { pass.SetDoor(id); }

    void SignIn(const std::string& callbackId) override;
    void SignInSilent(const std::string& callbackId) override;
    void SignOut(const std::string& callbackId) override;
    bool IsSignedIn() const override { return pass.IsSignedIn(); }
    bool IsSigningIn() const override { return pass.IsAsking(); }

    std::string IdToken() const override { return pass.Owner().token; }
    std::string UserId() const override { return pass.Owner().id; }
    std::string DisplayName() const override { return pass.Owner().name; }

    void SubmitLeaderboard(const std::string& leaderboard, int64_t score) override;
    void UnlockAchievement(const std::string& achievement) override;
    void ShowLeaderboards() override;
    void ShowAchievements() override;

private:
    void Answer(const std::string& callbackId);
    void OnRefused();
    void QueueReport(engine::WebForm form);
    void SendNextReport();
    void OnReportSent(const engine::WebRequest& reply);
    void OnLists(const engine::WebRequest& reply);
    std::shared_ptr<engine::WebRequest> Ask(engine::WebForm form) const;

    PilotPass pass{"gameService"};
    engine::Ref<GameServiceListener> listener;
    const std::string shownLeaderboard;
    std::vector<engine::WebForm> unsentReports;  // oldest first
    std::shared_ptr<engine::WebRequest> reportRequest, listRequest;
};

}  // namespace velmora
