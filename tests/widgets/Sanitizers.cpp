#include "engine/Sanitizers.cpp"  // also turns off the search for memory leaks
