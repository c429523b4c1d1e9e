#include "engine/core/AnimationEventForwarder.h"

DESCRIBE(AnimationEventForwarder, Component, OnComplete)
