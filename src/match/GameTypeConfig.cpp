/*
 * Names the fields that the rules' data asset can set.
 */
#include "match/GameTypeConfig.h"

#include "runtime/picture/Texture.h"

DESCRIBE(GameTypeConfig, void, _hudWidgets, _startMessage, _hasEventMusic, _scoreIcon, _scoreBackgroundCol)
