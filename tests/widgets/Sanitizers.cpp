#include "engine/Sanitizers.cpp"  // turns off the search for memory leaks, as in the engine's tests
