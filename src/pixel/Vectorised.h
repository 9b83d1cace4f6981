#pragma once

/// Marks a function whose loops gain from wide vectors. It is compiled twice, and the processor's own variant is
/// chosen at load time; both give the same bytes. The sanitizers are not running yet at that time, and would crash.
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_THREAD__) &&                \
    !defined(__SANITIZE_ADDRESS__)
#define SOLVANE_VECTORISED [[gnu::target_clones("avx2", "default"), gnu::flatten]]
#else
#define SOLVANE_VECTORISED
#endif
