/*
 * Both forms build a config for the screen; the one for yes only wraps its callback into one that
 * takes the answer.
 */
#include "ui/Ask.h"

namespace velmora {

using engine::Callback;

void Ask(const Question& question, Callback<bool> answered, QuestionDetails details, ScreenPlace place) {
    const auto config = std::make_shared<YesNoWarningConfig>();
    // The cast limits the assignment to the details, leaving the rest of the config as
    // constructed.
    static_cast<QuestionDetails&>(*config) = std::move(details);
    config->ClosedCallback = std::move(answered);
    OpenScreen(question, config, &YesNoWarningConfig::ClosedCallback, place);
}

void Ask(const Question& question, Callback<> yes, QuestionDetails details, ScreenPlace place) {
    Ask(question, Callback<bool>::Do([yes = std::move(yes)](bool isYes) {
            if (isYes) yes();
        }),
        std::move(details), place);
}

}  // namespace velmora
