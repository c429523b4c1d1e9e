// Keeps the link through which the game was opened last.
#pragma once

#include "runtime/core/Component.h"

namespace Vistrel {

class VistrelDeepLinkHandler : public Component {
    DESCRIBED(VistrelDeepLinkHandler)
public:
    static inline Ref<VistrelDeepLinkHandler> Instance;
    std::string deeplinkURL = "[none]";

    void OnCreation() override;
    void onDeepLinkActivated(const std::string& url);
};

}  // namespace Vistrel
