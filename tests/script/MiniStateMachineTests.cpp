#include "Flight.h"

namespace velmora::statemachine {
namespace {

REGISTER_COMPONENT(TestShip);
REGISTER_COMPONENT(TestGun);
REGISTER_COMMAND(TestCmd);

}  // namespace
}  // namespace velmora::statemachine
