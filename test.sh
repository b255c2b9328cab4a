#!/bin/bash
# Builds and runs all tests: ./test.sh, or ./test.sh --sanitize under AddressSanitizer and UndefinedBehaviorSanitizer
set -e
cd "$(dirname "$(realpath "$0")")"
tools/install-packages libgtest-dev libgmock-dev libbenchmark-dev iproute2 xvfb openbox xdotool xclip fonts-dejavu-core
preset=dev
[ "$1" = --sanitize ] && preset=asan
if [ -z "$CMAKE_CXX_COMPILER_LAUNCHER" ] && command -v ccache >/dev/null; then export CMAKE_CXX_COMPILER_LAUNCHER=ccache; fi
cmake --preset $preset
cmake --build --preset $preset
ctest --preset $preset
