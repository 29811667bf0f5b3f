#pragma once

// Fills the label beside it with a text of the game whenever its object is activated.

#include "core/texts/LocalizableTextProperty.h"
#include "engine/Component.h"

namespace engine {
class Text;
}

namespace velmora {

class LocalizableTextmeshPro : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(isPreDefined, PreDefinedId, Text)); }
    void OnCreate() override;
    void OnActivate() override { ShowText(); }
    void OnStart() override { ShowText(); }  // the object's creator may have set another text

    bool isPreDefined = false;  // shows the text of PreDefinedId instead of Text
    std::string PreDefinedId;
    LocalizableTextProperty Text;

private:
    void ShowText();

    engine::Ref<engine::Text> textComp;
};

}  // namespace velmora
