/*
 * Passes both questions to the current SDK object: the current player is returned at once, the
 * identities asked for by id through a Pending.
 */
#include "platform/streaming/sdk/VistrelPlayerIdentity.h"

#include "platform/streaming/sdk/SdkProvider.h"

namespace Vistrel {

std::optional<PlayerIdentity> VistrelPlayerIdentity::GetCurrentPlayer() {
    return SdkProvider::GetSdk().GetCurrentPlayer();
}
Pending<GetPlayerIdentitiesResult> VistrelPlayerIdentity::GetPlayerIdentities(
    const std::vector<std::string>& playerIds) {
    return SdkProvider::GetSdk().GetPlayerIdentities(playerIds);
}

}  // namespace Vistrel
