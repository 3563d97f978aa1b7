#include "engine/Sanitizers.cpp"  // these tests use the same libraries
