# Third-party libraries, and the one way in which a folder becomes a library with its tests and benchmarks.
find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(glm REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

# quarrow_library(NAME FOLDER [LIBRARY...])
# Every *.cpp below FOLDER belongs to the library, except that *_test.cpp go into NAME_tests and *_bench.cpp
# are collected for the benchmark program. Sources are found anew whenever a file comes or goes.
function(quarrow_library name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  set(tests ${sources})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  set(benches ${sources})
  list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "_(test|bench)\\.cpp$")

  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${ARGN})
  target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/base/Precompiled.h)

  if(tests)
    add_executable(${name}_tests ${tests})
    target_link_libraries(${name}_tests PRIVATE ${name} GTest::gmock GTest::gtest_main)
    target_precompile_headers(${name}_tests PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/base/Precompiled.h)
    add_test(NAME ${name} COMMAND ${name}_tests --gtest_brief=1)
  endif()
  if(benches)
    set_property(GLOBAL APPEND PROPERTY QUARROW_BENCH_SOURCES ${benches})
    set_property(GLOBAL APPEND PROPERTY QUARROW_BENCH_LIBRARIES ${name})
  endif()
endfunction()
