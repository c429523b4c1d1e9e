# One precompiled header for all code. It is named by a relative path and has a sum of its content beside it, so that
# the compiler's cache serves every checkout; CMake's own precompiled headers do neither.
set(source ${CMAKE_SOURCE_DIR}/cmake/Precompiled.h)
string(TOUPPER "${CMAKE_BUILD_TYPE}" build)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${build}}")
get_directory_property(options COMPILE_OPTIONS)
file(SHA1 ${source} sum)
file(WRITE ${CMAKE_BINARY_DIR}/Precompiled.pch.sum ${sum})
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
# The compiler refuses it once a system header is another one. Packages bring them with old dates, but are noted there.
set(packages /var/lib/dpkg/status)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/Precompiled.pch
                   COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} ${options} -Xclang -fno-pch-timestamp
                           -x c++-header ${source} -o Precompiled.pch
                   DEPENDS ${source} ${packages} WORKING_DIRECTORY ${CMAKE_BINARY_DIR} VERBATIM)
add_custom_target(precompiled DEPENDS ${CMAKE_BINARY_DIR}/Precompiled.pch)
add_compile_options("SHELL:-include-pch Precompiled.pch")
