/*
 * Turns a script into a checked list of commands and carries them out one after another between
 * the game's frames. Load rejects the script at its first bad line, so the code that runs a
 * command can rely on the number and form of its arguments. Update hands the current command to
 * Run until that reports it as done, and counts the time spent on it in waited. Failures and quit
 * both set exitCode, which ends the loop and goes to the caller.
 */
#include "app/ScriptPlayer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <iomanip>
#include <map>
#include <sstream>

#include "engine/Assets.h"
#include "engine/input/Input.h"

namespace velmora {

namespace {

// Word 0 is the command itself, so argument 1 is words[1]: {2, 2, 2} asks for exactly two
// arguments, the second being a time.
struct Shape {
    size_t fewest, most;  // arguments
    int seconds;          // which of them is a time, 0 for none
};

const std::map<std::string, Shape> kCommands = {
    {"wait", {1, 1, 1}},  {"until", {2, 2, 2}}, {"tap", {1, 2, 0}},   {"type", {1, 1, 0}},
    {"back", {0, 0, 0}},  {"pause", {1, 1, 1}}, {"shot", {1, 1, 0}},  {"print", {1, 1, 0}},
    {"size", {2, 2, 0}},  {"quit", {0, 0, 0}},  {"kill", {0, 0, 0}},  {"play", {1, 1, 1}},
    {"watch", {1, 1, 1}}, {"reach", {2, 2, 2}}, {"fight", {2, 2, 2}}, {"remember", {1, 1, 0}}};

double Number(const std::string& text) { return std::strtod(text.c_str(), nullptr); }
// strtod alone would also take signs, exponents, inf and nan, so only digits and points are let
// through. 1.2.3 still fails, because strtod stops at the second point.
bool IsNumber(const std::string& text) {
    char* end = nullptr;
    std::strtod(text.c_str(), &end);
    return !text.empty() && *end == '\0' && text.find_first_not_of("0123456789.") == std::string::npos;
}

// Needs at least one word, which Load ensures by skipping empty lines. With one argument, tap
// names a control, so only its form with two must be numeric.
bool IsCommand(const std::vector<std::string>& words) {
    const auto known = kCommands.find(words[0]);
    if (known == kCommands.end()) return false;
    const Shape& shape = known->second;
    const size_t arguments = words.size() - 1;
    if (arguments < shape.fewest || arguments > shape.most) return false;
    if (words[0] == "print")
        return words[1] == "state" || words[1] == "diary" || words[1] == "screen" || words[1] == "frames";
    if ((words[0] == "tap" && arguments == 2) || words[0] == "size" || words[0] == "reach")
        return IsNumber(words[1]) && IsNumber(words[2]);
    return !shape.seconds || IsNumber(words[shape.seconds]);
}

}  // namespace

bool ScriptPlayer::Load(const std::string& name, std::string& fault) {
    file = name;
    const auto text = engine::ReadTextFile(name);
    if (!text) {
        fault = "The script \"" + name + "\" can't be read.";
        return false;
    }
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line);
        Command command{number, {}};
        // A # starts a comment only where a word could begin; inside a word or quotes it is kept.
        while (words >> std::ws && !words.eof() && words.peek() != '#') {
            // Must be noted before std::quoted strips the quotes: Run looks for a quoted argument
            // as text, otherwise for a control.
            command.quoted |= command.words.size() == 1 && words.peek() == '"';
            std::string word;
            words >> std::quoted(word);
            command.words.push_back(word);
        }
        if (command.words.empty()) continue;
        if (!IsCommand(command.words)) {
            fault = name + ":" + std::to_string(number) + ": this is no command: " + line;
            return false;
        }
        commands.push_back(std::move(command));
    }
    return true;
}

std::optional<glm::ivec2> ScriptPlayer::FirstSize() const {
    if (commands.empty() || commands[0].words[0] != "size") return std::nullopt;
    return glm::ivec2(Number(commands[0].words[1]), Number(commands[0].words[2]));
}

std::optional<int> ScriptPlayer::Update(ScriptStage& stage, float frameSeconds) {
    this->frameSeconds = frameSeconds;
    waited += frameSeconds;
    // Input takes effect in the next frames, so there is at most one input command in each frame.
    while (!exitCode && next < commands.size()) {
        const Command& command = commands[next];
        if (!Run(stage, command)) break;
        ++next;
        // What a command overran is dropped: with frames of 0.4 seconds, "wait 1" ends in the
        // third, at 1.2, and a wait after it begins at zero.
        waited = 0;
        if (command.words[0] == "tap" || command.words[0] == "type" || command.words[0] == "back" ||
            command.words[0] == "size")
            break;
    }
    return exitCode;
}

// Takes the line number from commands[next], so it must be called before Update moves on. The
// caller has to store the result in exitCode, or the script would continue.
int ScriptPlayer::Fail(ScriptStage& stage, const std::string& what) {
    std::fprintf(stderr, "%s:%d: %s\nOn the screen:\n%s\n", file.c_str(), commands[next].line, what.c_str(),
                 stage.DescribeScreen().c_str());
    return 1;
}

/// Taps a few times a second, and never twice in a row on the same spot.
void ScriptPlayer::TapIntoField(ScriptStage& stage) {
    constexpr int longestTap = 3;  // frames; on a slow machine taps must not queue up
    // Five beats a second, going through nine spots in turn: after 1.3 seconds the beat is 6,
    // which gives the point 640, 1180 in reference units.
    const int beat = static_cast<int>(waited * 5);
    // With fast frames the beat limits the taps, with slow ones the frame count: at 10 frames a
    // second, taps are at least 0.3 seconds apart.
    if (++framesSinceTap < longestTap || beat == lastBeat) return;
    framesSinceTap = 0;
    lastBeat = beat;
    // A tap may have hit a flying chest, whose offer stays open until it is closed.
    if (const auto close = stage.FindControl("FlyingChest/Window/CloseButton"))
        return engine::Input::Current().Tap(*close);
    const auto spot = static_cast<float>(beat % 9);
    engine::Input::Current().Tap(stage.ToPixels({340 + 50 * spot, 1000 + 30 * spot}));
}

/// True when the command is done.
bool ScriptPlayer::Run(ScriptStage& stage, const Command& command) {
    engine::Input& input = engine::Input::Current();
    const std::string& name = command.words[0];
    const std::string first = command.words.size() > 1 ? command.words[1] : std::string();

    if (name == "wait") return waited >= Number(first);
    if (name == "play" || name == "watch") {
        name == "play" ? stage.Play(frameSeconds) : stage.Watch(frameSeconds);
        return waited >= Number(first);
    }
    if (name == "reach") {
        if (stage.Sector() >= Number(first)) return true;
        stage.Play(frameSeconds);
        if (waited > Number(command.words[2])) exitCode = Fail(stage, "sector " + first + " wasn't reached");
        return false;
    }
    if (name == "until" || name == "fight") {
        // REMEMBERED is compared first, so it means the remembered text even in quotes. The goal
        // is checked before the time limit, so one that appears in the last frame still counts.
        if (first == "REMEMBERED" ? stage.ShowsText(remembered)
            : command.quoted      ? stage.ShowsText(first)
                                  : stage.FindControl(first).has_value())
            return true;
        if (name == "fight") TapIntoField(stage);
        if (waited > Number(command.words[2])) exitCode = Fail(stage, "\"" + first + "\" didn't come");
        return false;
    }
    if (name == "tap") {
        std::optional<glm::vec2> where;
        if (command.words.size() == 3)
            where = stage.ToPixels({Number(first), Number(command.words[2])});
        else
            where = stage.FindControl(first);
        if (where)
            input.Tap(*where);
        else
            exitCode = Fail(stage, "\"" + first + "\" can't be tapped");
    }
    if (name == "remember") {
        remembered = stage.TextOf(first);
        if (remembered.empty()) exitCode = Fail(stage, "\"" + first + "\" shows no text");
    }
    if (name == "type") {
        input.Type(first);
        input.PressEnter();
    }
    if (name == "back") input.PressBack();
    if (name == "pause") stage.StayInBackground(Number(first));
    if (name == "shot" && !stage.SavePicture(first))
        exitCode = Fail(stage, "no picture could be saved as " + first);
    if (name == "size") stage.Resize({Number(first), Number(command.words[2])});
    if (name == "print") {
        std::printf("%s\n", (first == "diary"    ? stage.Diary()
                             : first == "screen" ? stage.DescribeScreen()
                             : first == "frames" ? stage.DescribeFrames()
                                                 : stage.DescribeState())
                                .c_str());
        // Flushed at once, since a kill later in the script would lose what is still in the
        // buffer.
        std::fflush(stdout);
    }
    if (name == "quit") exitCode = 0;
    // SIGKILL can't be handled, so the process ends here without destructors or exit handlers.
    if (name == "kill") std::raise(SIGKILL);
    // These commands finish in a single call, even when they failed; exitCode then ends the loop
    // in Update.
    return true;
}

}  // namespace velmora
