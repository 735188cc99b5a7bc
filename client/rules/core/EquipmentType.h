/*
 * Names four kinds of equipment; COUNT, being last, equals their number, 4.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(EquipmentType, Helmet, Glove, Shoes, Jersey, COUNT)

} // namespace GameServer
