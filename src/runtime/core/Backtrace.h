// For messages about mistakes in the code.
#pragma once

#include <string>

// Which of our own lines led here, the innermost first, each on a line of its own: "\n    src/islands/Dock.cpp:31 Load".
std::string Backtrace();
