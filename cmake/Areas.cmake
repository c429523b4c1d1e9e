# An area is one folder of src/, compiled into an object library (descriptions and start-up hooks register
# themselves, and a static library would drop them). Linking an area links all areas below it.
#
#   add_area(runtime_audio NEEDS runtime_core LIBRARIES PkgConfig::openal)
#
# Several folders that need each other make one area: FOLDERS core data.
function(add_area name)
  cmake_parse_arguments(AREA "" "" "NEEDS;LIBRARIES;FOLDERS" ${ARGN})
  if(NOT AREA_FOLDERS)
    set(AREA_FOLDERS .)
  endif()
  list(TRANSFORM AREA_FOLDERS APPEND /*.cpp)
  file(GLOB sources CONFIGURE_DEPENDS ${AREA_FOLDERS})
  add_library(${name}_objects OBJECT ${sources})
  target_include_directories(${name}_objects PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name}_objects PRIVATE ${AREA_LIBRARIES} fmt::fmt PkgConfig::icu)
  precompile(${name}_objects)
  add_library(${name} INTERFACE)
  target_sources(${name} INTERFACE $<TARGET_OBJECTS:${name}_objects>)
  target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} INTERFACE ${AREA_NEEDS} ${AREA_LIBRARIES} fmt::fmt PkgConfig::icu)
endfunction()

function(precompile target)
  target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Precompiled.h)
endfunction()

# All tests of one folder in one program; CTest runs each test in a process of its own.
#
#   add_tests(runtime_core_tests runtime_core)
function(add_tests name)
  file(GLOB sources CONFIGURE_DEPENDS *Test.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${ARGN} GTest::gtest_main GTest::gmock)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_compile_definitions(${name} PRIVATE TEST_FOLDER="${CMAKE_CURRENT_SOURCE_DIR}")
  precompile(${name})
  gtest_discover_tests(${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST
                       PROPERTIES TIMEOUT 120)
endfunction()

# One program of benchmarks from the folder's *Benchmark.cpp.
function(add_benchmarks name)
  file(GLOB sources CONFIGURE_DEPENDS *Benchmark.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${ARGN} benchmark::benchmark_main)
  precompile(${name})
endfunction()
