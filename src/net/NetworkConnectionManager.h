// Not built yet: the line to the other players.
#pragma once

#include "runtime/core/Referable.h"

class NetworkConnectionManager : public Referable {
public:
    static const Ref<NetworkConnectionManager>& _pInstance() { return _instance; }  // none: one plays alone

    virtual void DisconnectFromServer() = 0;

protected:
    static inline Ref<NetworkConnectionManager> _instance;
};
