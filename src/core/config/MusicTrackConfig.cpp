/*
 * Registers the class of music tracks as a record; the header defines its fields.
 */
#include "core/config/MusicTrackConfig.h"

namespace velmora {

REGISTER_RECORD(MusicTrackConfig);

}  // namespace velmora
