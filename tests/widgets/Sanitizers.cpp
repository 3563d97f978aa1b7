#include "engine/Sanitizers.cpp"  // the same libraries draw and measure here
