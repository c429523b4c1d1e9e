#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(ScreenTitleLogin, ScreenBaseProject<ScreenTitleLogin>)
