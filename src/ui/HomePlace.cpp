/*
 * Copies an element's parent, sibling index and layout on construction. TakeBack writes them back
 * and keeps them, so it can be repeated.
 */
#include "ui/HomePlace.h"

using engine::Rectangle;

namespace velmora {

HomePlace::HomePlace(engine::Object& element)
    : parent(element.Parent()),
      index(element.SiblingIndex()),
      position(Rectangle::Of(element).AnchoredPosition()),
      size(Rectangle::Of(element).SizeDelta()),
      rotation(element.LocalRotation()),
      scale(element.LocalScale()) {}

void HomePlace::TakeBack(engine::Object& element) const {
    if (!parent) return;
    // The parent comes first, since the sibling index and the local values count relative to it.
    element.SetParent(parent.Get());
    element.SetSiblingIndex(index);
    Rectangle& place = Rectangle::Of(element);
    place.SetSizeDelta(size);
    place.SetAnchoredPosition(position);
    element.SetLocalRotation(rotation);
    element.SetLocalScale(scale);
}

}  // namespace velmora
