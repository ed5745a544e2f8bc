# Compiler, linker and warning settings that hold for every target.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  message(FATAL_ERROR "Quarrow builds with clang 19; configure with one of the presets.")
endif()

add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -fno-math-errno)
add_link_options(-fuse-ld=lld)

if(QUARROW_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
  add_library(sanitizer_settings OBJECT cmake/SanitizerSettings.cpp)
  link_libraries($<$<STREQUAL:$<TARGET_PROPERTY:TYPE>,EXECUTABLE>:$<TARGET_OBJECTS:sanitizer_settings>>)
endif()

# Every checkout on a machine shares one compiler cache: paths are made relative to the build folder, and a file that
# was compiled with the precompiled header is known by that header's text (see quarrow_precompiled_header), since the
# compiled header itself holds absolute paths.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  add_compile_options(-Xclang -fno-pch-timestamp -fdebug-compilation-dir=.)
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)
endif()
