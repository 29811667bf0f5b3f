/*
 * Turns an amount into label text with the shared number format; credits get a plus sign in front,
 * damage is written without one.
 */
#include "screens/fight/FloatingNumbers.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"

using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(DamageText, Phase::Interface);
REGISTER_COMPONENT(CreditText, Phase::Interface);

void DamageText::SetDamage(double value) { Label->SetText(DoubleToFormatedString(value)); }

void CreditText::SetCredits(double value) { Label->SetText(DoubleToFormatedString(value).insert(0, 1, '+')); }

}  // namespace velmora::ui
