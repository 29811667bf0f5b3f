/*
 * Checks which messages pass from a logger through its manager to a registered handler, and how
 * the on-screen console renders the lines it is given. The first test collects what the handler
 * hears in one string and changes thresholds between rounds; the second reads the text component
 * that the console writes to.
 */
#include "core/logging/LogManager.h"

#include <gtest/gtest.h>

#include "core/logging/DebugConsole.h"
#include "engine/Template.h"
#include "support/TestWorld.h"

namespace velmora::logging {
namespace {

TEST(LogManager, EachClassHasItsOwnThreshold) {
    LogManager manager;
    std::string heard;
    const auto handler =
        LogHub::LogEventHandler::Do([&](LogSeverity, const std::string& source, const std::string& text) {
            heard += source + text + " ";
        });
    // Logs one message per severity, with digits rising from Debug to Err. The string is emptied
    // first, so a result holds this round alone.
    const auto heardOf = [&](const Logger& logger) {
        heard.clear();
        logger.Debug("0");
        logger.Info("1");
        logger.Warn("2");
        logger.Err("3");
        return heard;
    };

    manager.EnableLogger("velmora.ads.Quiet", LogSeverity::Debug);  // before that logger exists
    Logger& quiet = manager.GetLogger("velmora.ads.Quiet", false);
    EXPECT_EQ(heardOf(quiet), "") << "no handler is registered";
    manager.RegisterLog(handler);
    // The message 2 alone arrives: the earlier EnableLogger call didn't carry over to the logger
    // made later, and even the error is held back.
    EXPECT_EQ(heardOf(quiet), "Quiet2 ") << "a fresh logger passes warnings only";

    Logger& open = manager.GetLogger("velmora.ads.Open", true);
    EXPECT_EQ(heardOf(open), "Open0 Open1 Open2 Open3 ");
    // An existing logger is returned as it is; the false passed here doesn't lower it, as the next
    // check shows.
    EXPECT_EQ(&manager.GetLogger("velmora.ads.Open", false), &open);
    EXPECT_TRUE(manager.IsEnabledLogger(2, LogSeverity::Debug));
    manager.DisableLogger("velmora.ads.Open");
    // Disabling still lets errors through.
    EXPECT_EQ(heardOf(open), "Open3 ");
    EXPECT_FALSE(manager.IsEnabledLogger(3, LogSeverity::Error));

    manager.UnregisterLog(handler);
    EXPECT_EQ(heardOf(open), "");
}

TEST(DebugConsole, KeepsTheLatestLines) {
    TestWorld test;
    test.Author("templates/Console.json",
                R"({ "Text": {}, "DebugConsole": { "textObject": ".", "maxLines": 2 } })");
    engine::Object& object = engine::Assets::Load<engine::Template>("Console")->Instantiate();
    auto& console = *object.Get<DebugConsole>();
    console.logText("first");
    console.LogHandler(LogSeverity::Warning, "AdManager", "late");
    console.LogHandler(LogSeverity::Error, "AdManager", "gone");
    EXPECT_EQ(object.Get<engine::Text>()->GetText(),
              "<color=#ffff00>[AdManager] late</color>\n<color=#ff0000>[AdManager] gone</color>\n");
}

}  // namespace
}  // namespace velmora::logging
