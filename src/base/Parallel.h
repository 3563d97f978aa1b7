// Spreads work over all cores.
#pragma once

#include <cstddef>
#include <functional>

// Calls work(0) to work(count - 1), several at a time, and returns when all are done. If calls throw, the
// calls that haven't begun are skipped, and the caller gets the first exception.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& work);
