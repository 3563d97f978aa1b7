// The font library and the desktop bus, which SDL uses, keep some memory until the program ends. That isn't a
// leak in the game.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libdbus\n"; }

// The font libraries have their own threads, whose locks the thread sanitizer doesn't see.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:libfontconfig\nrace:libglib\nrace:libpango\n";
}
