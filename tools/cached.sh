#!/bin/sh
# The compiler behind ccache. While a precompiled header is made anew, the old one must be gone: ccache would look into
# that instead of the headers, and hand out one made from other headers.
case "$*" in *c++-header*) rm -f CMakeFiles/*/cmake_pch.hxx.gch ;; esac
exec ccache "$@"
