// The font library keeps its settings until the end, and so does that of the desktop's bus, which SDL asks
// for. That is nobody's leak.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libdbus\n"; }

// It has threads of its own, whose locks this sanitizer doesn't see.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() { return "race:libfontconfig\nrace:libpango\n"; }
