/*
 * Signs the player in with a pass and exchanges scores, awards and lists with the backend as
 * posted forms. Reports wait in a queue, and only one is under way at a time; its answer, a
 * finished sign-in or a new report sets off the next. Lists have a request of their own and don't
 * wait for the queue. The listener hears of a changed status before it gets the callback id.
 */
#include "device/DesktopGameService.h"

#include <utility>

#include "engine/Fields.h"
#include "engine/Json.h"

namespace velmora {

using engine::Json;
using engine::WebRequest;

namespace {

/// The backend's response to a request for a leaderboard or for achievements.
struct Lists {
    std::vector<RankedPilot> pilots;
    std::vector<std::string> awards;
    void Fields(auto& f) { f("pilots", pilots), f("awards", awards); }
};

}  // namespace

DesktopGameService::DesktopGameService(std::string leaderboard) : shownLeaderboard(std::move(leaderboard)) {
    pass.Refused.Add<&DesktopGameService::OnRefused>(this);
}

std::shared_ptr<WebRequest> DesktopGameService::Ask(engine::WebForm form) const {
    // Added on sending, not on queueing, so a report that waited for a sign-in carries the token
    // of that moment.
    form.emplace_back("token", IdToken());
    return engine::Web::Current().PostForm(PilotPass::Backend + "/v2/ranks", form);
}

// ---- signing in and out ----

void DesktopGameService::Answer(const std::string& callbackId) {
    if (!listener) return;
    listener->OnSignInStatusChanged();
    listener->OnCallbackId(callbackId);
}

// No callback id is passed on, since this event doesn't come from a call that brought one.
void DesktopGameService::OnRefused() {
    if (listener) listener->OnSignInStatusChanged();
}

void DesktopGameService::SignIn(const std::string& callbackId) {
    // The outcome isn't needed here: the listener is only told to look, and SendNextReport does
    // nothing unless the player is signed in.
    pass.SignIn(engine::Callback<bool>::Do(this, [this, callbackId](bool) {
        Answer(callbackId);
        SendNextReport();
    }));
}

void DesktopGameService::SignInSilent(const std::string& callbackId) {
    pass.Resume();
    Answer(callbackId);
}

void DesktopGameService::SignOut(const std::string& callbackId) {
    pass.SignOut();
    // What this player achieved mustn't be sent with the next player's token. A reportRequest left
    // in place would also block the queue.
    unsentReports.clear();
    reportRequest = listRequest = nullptr;
    Answer(callbackId);
}

// ---- sending scores and achievements ----

void DesktopGameService::SubmitLeaderboard(const std::string& leaderboard, int64_t score) {
    QueueReport({{"action", "submit"}, {"board", leaderboard}, {"score", std::to_string(score)}});
}

void DesktopGameService::UnlockAchievement(const std::string& achievement) {
    QueueReport({{"action", "unlock"}, {"award", achievement}});
}

void DesktopGameService::QueueReport(engine::WebForm form) {
    unsentReports.push_back(std::move(form));
    SendNextReport();
}

void DesktopGameService::SendNextReport() {
    // reportRequest doubles as the mark that a report is under way. The report itself stays in the
    // queue until its answer is in.
    if (unsentReports.empty() || reportRequest || !IsSignedIn()) return;
    reportRequest = Ask(unsentReports.front());
    reportRequest->Done.Add<&DesktopGameService::OnReportSent>(this);
}

/// A report that got no response stays first in the queue, and is sent again when another one is added or the
/// player signs in.
void DesktopGameService::OnReportSent(const WebRequest& reply) {
    reportRequest = nullptr;
    if (reply.IsRetryable()) return;
    // Any answer that isn't worth a retry settles the report, even a rejection; otherwise one bad
    // report would hold up all later ones.
    unsentReports.erase(unsentReports.begin());
    SendNextReport();
}

// ---- showing leaderboards and achievements ----

void DesktopGameService::ShowLeaderboards() {
    listRequest = Ask({{"action", "board"}, {"board", shownLeaderboard}});
    listRequest->Done.Add<&DesktopGameService::OnLists>(this);
}

void DesktopGameService::ShowAchievements() {
    listRequest = Ask({{"action", "awards"}});
    listRequest->Done.Add<&DesktopGameService::OnLists>(this);
}

void DesktopGameService::OnLists(const WebRequest& reply) {
    GameServiceWindow* window = GameServiceWindow::Current.Get();
    if (!window) return;
    // Any status but 200 and any text that isn't JSON count as no answer.
    const auto json = reply.Status() == 200 ? Json::Parse(reply.Text()) : std::nullopt;
    if (!json) return window->ShowNoAnswer();
    Lists lists;
    engine::ReadRecord(lists, *json);
    // Both kinds of list arrive here. The key decides, not the number of entries, so an empty
    // leaderboard is still shown as a leaderboard.
    json->Find("pilots") ? window->ShowPilots(lists.pilots) : window->ShowAwards(lists.awards);
}

}  // namespace velmora
