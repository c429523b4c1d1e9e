/*
 * Describes both mask components, each with its one field.
 */
#include "runtime/interface/InterfaceMasks.h"

DESCRIBE(RectangleMask, Component, _softness)
DESCRIBE(PictureMask, Component, _showsPicture)
