// The font library keeps its settings until the end, which is nobody's leak.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

// It has threads of its own, whose locks this sanitizer doesn't see.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() { return "race:libfontconfig\nrace:libpango\n"; }
