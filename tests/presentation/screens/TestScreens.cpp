/*
 * Describes the two test components and the members listed for each.
 */
#include "presentation/screens/TestScreens.h"

DESCRIBE(FrameTweener, Component, framesIn, framesOut, isBlocking)
DESCRIBE(TestScreen, ScreenBaseProject<TestScreen>, wantsBar)
