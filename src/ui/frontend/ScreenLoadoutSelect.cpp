#include "ui/frontend/ScreenLoadoutSelect.h"

DESCRIBE(ScreenLoadoutSelect, ScreenBaseProject<ScreenLoadoutSelect>)
