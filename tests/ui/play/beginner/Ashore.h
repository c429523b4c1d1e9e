// How long a treasure takes, and how often one falls.
#pragma once

#include <functional>

class Trips {
public:
    // To every island of that sea for which there is a way, from a free sail that has begun.
    static void Make(bool isBeginner, const std::function<void()>& step);
};
