#pragma once

// A picture on a rectangle. A sprite with a border keeps the shape of its corners when it is stretched. It
// can fill up, from one side or around like the hand of a clock. Without a picture it is a plain area of
// colour.

#include "engine/ui/Graphic.h"

namespace engine {

class Image : public Graphic {
public:
    void Fields(FieldList& f) {
        Graphic::Fields(f);
        f("Sprite", sprite);
        f("PreserveAspect", preserveAspect);
        f("MostCut", mostCut);
        f("FillWay", fill.way);
        f("FillAmount", fill.amount);
        f("FillStart", fill.start);
        f("Glowing", isGlowing);
    }

    const std::shared_ptr<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(std::shared_ptr<Sprite> to);
    /// Shows a texture instead of the sprite, such as what a camera draws. None: the sprite again.
    void SetTexture(std::shared_ptr<Texture> to);
    /// Stands in for the sprite for a while, such as the look of a pressed button. None: the sprite again.
    void SetTemporarySprite(std::shared_ptr<Sprite> to);

    float FillAmount() const { return fill.amount; }
    void SetFillAmount(float to);  // kept between 0 and 1

    void Paint(DrawList& list, const Rect& area) const override;
    vec2 ContentSize(vec2 offered) const override;

private:
    const Sprite* Shown() const { return spriteForNow ? spriteForNow.get() : sprite.get(); }
    vec2 OwnSize() const;

    std::shared_ptr<Sprite> sprite, spriteForNow;
    std::shared_ptr<Texture> texture;
    Fill fill;
    bool preserveAspect = false;
    float mostCut = 0;       // with preserveAspect: the part that may hang over the edges to fill more
    bool isGlowing = false;  // drawn with additive blending
};

}  // namespace engine
