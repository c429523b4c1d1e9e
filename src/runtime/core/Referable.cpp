/*
 * Builds the message of NoneError from the signature of the function that threw it.
 */
#include "runtime/core/Referable.h"

#include "runtime/core/Backtrace.h"

namespace {

// "T &Ref<Crane>::operator*() const [T = Crane]"
std::string TargetIn(std::string_view function) {
    const size_t equals = function.rfind("= ");
    // The 3 counts the "= " in front of the name and the "]" behind it.
    return equals == std::string_view::npos ? ""
                                            : std::string(function.substr(equals + 2, function.size() - equals - 3));
}

}  // namespace

NoneError::NoneError(std::string_view function)
    : std::logic_error("A Ref<" + TargetIn(function) + "> that points to nothing was used" + Backtrace()) {}
