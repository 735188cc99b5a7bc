/*
 * Defines the inbox filter and registers a reset hook that sets it back to unread.
 */
#include "client/rules/core/state/InboxStateData.h"

#include "engine/core/Engine.h"

namespace GameServer {

namespace {

const StartupHook kReload{StartupHook::Reset, &InboxStateData::Reload};

} // namespace

InboxMessageStatus InboxStateData::DisplayFilter = InboxMessageStatus::Unread;

} // namespace GameServer
