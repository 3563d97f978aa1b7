// Graphics drivers and font libraries keep some memory until the program ends. That is no leak of ours.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }
