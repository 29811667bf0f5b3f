/*
 * Chooses what an image shows and how large: a texture comes first, then the temporary sprite,
 * then its own.
 */
#include "engine/ui/Image.h"

#include <algorithm>

namespace engine {

REGISTER_COMPONENT(Image);

void Image::SetSprite(std::shared_ptr<Sprite> to) {
    if (to == sprite) return;
    sprite = std::move(to);
    ContentChanged();
}

void Image::SetTemporarySprite(std::shared_ptr<Sprite> to) {
    if (to == spriteForNow) return;
    spriteForNow = std::move(to);
    Place().Redraw();
}

void Image::SetTexture(std::shared_ptr<Texture> to) {
    if (to == texture) return;
    texture = std::move(to);
    ContentChanged();
}

void Image::SetFillAmount(float to) {
    to = to > 0 ? std::min(to, 1.0f) : 0.0f;  // NaN becomes 0
    if (to == fill.amount) return;
    fill.amount = to;
    Place().Redraw();
}

vec2 Image::OwnSize() const {
    if (texture) return vec2(texture->Width(), texture->Height());
    return Shown() ? Shown()->Size() : vec2(0);
}

vec2 Image::ContentSize(vec2 offered) const {
    const vec2 own = OwnSize();
    if (!preserveAspect || own.x <= 0 || own.y <= 0) return own;
    // A picture of 200 x 100 that is offered a width of 300 wants 300 x 150.
    if (offered.x > 0) return {offered.x, own.y * offered.x / own.x};
    if (offered.y > 0) return {own.x * offered.y / own.y, offered.y};
    return own;
}

void Image::Paint(DrawList& list, const Rect& area) const {
    if (color.a <= 0) return;
    Rect shown = area;
    if (const vec2 own = OwnSize(); preserveAspect && own.x > 0 && own.y > 0) {
        const vec2 fit = area.Size() / own;
        const float whole = std::min(fit.x, fit.y), covering = std::max(fit.x, fit.y);
        // For a picture of 100 x 100 in an area of 200 x 100, whole is 1 and covering 2. With
        // mostCut 0.2 the scale is 1 / 0.8 = 1.25, so 25 of its 125 units of height hang over. The
        // clamp keeps the divisor above 0.
        const float scale = std::min(covering, whole / (1 - std::clamp(mostCut, 0.0f, 0.9f)));
        // Negative on a side where the picture hangs over.
        const vec2 margin = (area.Size() - own * scale) / 2.0f;
        shown = {area.from + margin, area.to - margin};
    }
    if (isGlowing) list.SetGlowing(true);
    if (texture)
        list.AddTexture(texture, shown, color);
    else if (Shown())
        list.AddSprite(*Shown(), shown, color, fill);
    else
        list.AddRect(shown, color);
    // The list goes on to other graphics, which mustn't glow too.
    if (isGlowing) list.SetGlowing(false);
}

}  // namespace engine
