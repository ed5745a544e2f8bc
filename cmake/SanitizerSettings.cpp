// Belongs to every program that is built with the sanitizers, so that it behaves the same however it is
// started.
#include <dlfcn.h>

extern "C" {

const char* __asan_default_options() {
    return "external_symbolizer_path=/usr/lib/llvm-19/bin/llvm-symbolizer";
}
const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}

// What graphics drivers keep until the end is not the game's to free.
const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL\nleak:libGLX\nleak:libLLVM\nleak:libgallium\nleak:libglapi\n";
}

// A driver that has been unloaded can't be told from the game's own code in a report, so none is.
int dlclose(void*) {
    return 0;
}
}
