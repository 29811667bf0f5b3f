/*
 * Registers the class of predefined texts as a record; the header defines its fields.
 */
#include "core/config/PredefinedLocaConfig.h"

namespace velmora {

REGISTER_RECORD(PredefinedLocaConfig);

}  // namespace velmora
