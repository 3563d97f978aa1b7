// Work for all cores at once.
#pragma once

#include <cstddef>
#include <functional>

// Calls work(0) to work(count - 1), several at a time, and returns when all are done. When calls throw, the
// first exception goes on to the caller and the calls that haven't begun are left out.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& work);
