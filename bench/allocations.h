#pragma once

#include <cstddef>

/// Calls of operator new so far, in the whole program.
std::size_t Allocations();
