#pragma once

// Plays the game by a small text script, one command a line:
//
//     wait SECONDS                            until CONTROL SECONDS     until "TEXT" SECONDS
//     tap CONTROL       tap X Y               type "TEXT"               back
//     pause SECONDS                           shot FILE.png             print state
//     play SECONDS      reach SECTOR SECONDS  print diary
//     fight CONTROL SECONDS                   fight "TEXT" SECONDS      size WIDTH HEIGHT
//     remember OBJECT         until REMEMBERED SECONDS        print screen
//     print frames                            watch SECONDS
//     quit                                    kill
//
// CONTROL is an object's name or the end of its path, such as Report/Take. X and Y are in reference units of
// the screen, from its lower left corner. "fight" taps into the field until the control or the text is there.
// "type" also presses Enter at the end. "size" sets the window's size in pixels. During "play" and "reach", a
// SensiblePlayer fights and buys upgrades; "watch" only lets time pass. "print diary" prints a line for each
// sector, "print frames" those frames that took long. REMEMBERED stands for the text that "remember" has read
// from an object, to find it again elsewhere. An error ends the program, and prints the script's line and
// what was on the screen.

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

namespace velmora {

/// What the script needs from the running program.
class ScriptStage {
public:
    virtual ~ScriptStage() = default;
    /// Where a finger would hit that control, in window pixels; none while it can't be tapped.
    virtual std::optional<glm::vec2> FindControl(const std::string& path) = 0;
    virtual bool ShowsText(const std::string& text) = 0;
    /// Empty when there is no such text.
    virtual std::string TextOf(const std::string& object) = 0;
    virtual std::string DescribeScreen() = 0;
    virtual std::string DescribeState() = 0;
    virtual std::string DescribeFrames() = 0;
    virtual void Play(float frameSeconds) = 0;
    virtual void Watch(float frameSeconds) = 0;
    virtual std::string Diary() = 0;
    virtual int Sector() = 0;  // the highest one that was reached
    virtual glm::vec2 ToPixels(glm::vec2 reference) = 0;
    virtual bool SavePicture(const std::string& file) = 0;
    virtual void Resize(glm::ivec2 pixels) = 0;
    virtual void StayInBackground(double seconds) = 0;
};

class ScriptPlayer {
public:
    /// False, with a sentence, when the file can't be read or has an unknown command.
    bool Load(const std::string& file, std::string& fault);

    /// The window's size, if the script's first command sets it. The window is opened with it, since it can't
    /// be resized where there is no display.
    std::optional<glm::ivec2> FirstSize() const;

    /// Called between two frames. Gives the program's exit code when the script ends it.
    std::optional<int> Update(ScriptStage& stage, float frameSeconds);

private:
    struct Command {
        int line;
        std::vector<std::string> words;
        bool quoted = false;  // the first argument was a text
    };

    bool Run(ScriptStage& stage, const Command& command);
    void TapIntoField(ScriptStage& stage);
    int Fail(ScriptStage& stage, const std::string& what);

    std::string file;
    std::string remembered;
    std::vector<Command> commands;
    size_t next = 0;
    double waited = 0;
    float frameSeconds = 0;
    int lastBeat = -1;
    int framesSinceTap = 0;
    std::optional<int> exitCode;
};

}  // namespace velmora
