#pragma once

#include <cstdint>

// How often the benchmarks' program has asked for memory since its start.
int64_t Allocations();
