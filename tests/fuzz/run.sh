#!/bin/bash
# Builds the fuzzers with clang and runs each for some seconds: tests/fuzz/run.sh [SECONDS]
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/../.."
cmake -S . -B build-fuzz -G Ninja -DCMAKE_BUILD_TYPE=Debug -DCMAKE_CXX_COMPILER=clang++ -DFUZZERS=ON >/dev/null
# Other tests play in real time meanwhile, so the build only gets idle processor time.
chrt --idle 0 cmake --build build-fuzz --target fuzzers
for fuzzer in build-fuzz/tests/fuzz/fuzz-*; do
    [[ -x $fuzzer && ! -d $fuzzer ]] || continue
    echo "$fuzzer"
    "$fuzzer" -max_total_time="${1:-10}" -max_len=2000 -timeout=5 -rss_limit_mb=2000 -print_final_stats=1 \
        -artifact_prefix=build-fuzz/ 2>&1 | tail -20
done
