// Sets a described member that only scenes set.
#pragma once

#include <gtest/gtest.h>

#include "runtime/core/Type.h"
#include "runtime/core/Value.h"

template <class T>
void Author(T& object, const char* member, auto value) {
    ASSERT_TRUE(TypeOf<T>().FindMember(member)->Set({&TypeOf<T>(), &object}, Value(value))) << member;
}
