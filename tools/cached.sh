#!/bin/sh
# The compiler behind ccache. While a precompiled header is made anew, the old one must be gone: ccache would look into
# that instead of the headers, and hand out one made from other headers.
# And it is made anew for every change, also of a comment, or the compiler takes its files for others and reads them twice.
case "$*" in *c++-header*)
  rm -f CMakeFiles/*/cmake_pch.hxx.gch
  export CCACHE_DEPEND=1
  ;;
esac
exec ccache "$@"
