#pragma once

// Opens a page of the help desk in the player's browser.

#include "ui/TutorialAwareButton.h"

namespace velmora {

class SupportPageButton : public engine::Component {
public:
    using Needs = TutorialAwareButton;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(URL)); }
    void OnCreate() override;

private:
    void onButton();

    std::string URL;
};

}  // namespace velmora
