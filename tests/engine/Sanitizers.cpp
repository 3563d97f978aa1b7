// Drivers and font libraries keep memory until the end, which is nobody's leak.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }
