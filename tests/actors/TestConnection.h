// The connection manager of tests that choose their rooms themselves.
#pragma once

#include "net/NetworkConnectionManager.h"
#include "runtime/core/SceneObject.h"

class TestConnection : public NetworkConnectionManager {
    DESCRIBED(TestConnection)
public:
    void RequestConnectToServer() override { Rooms::Connect(); }
};

// From now on the game may be played with others.
inline void AddConnection() { SceneObject::Create("connection").Add<TestConnection>().Object().KeepAcrossScenes(); }
