#!/bin/sh
# The compiler behind ccache. The precompiled header knows its headers by their place, so each copy of the project makes its
# own. What it was made from is written beside it: by that alone ccache tells one from another, and the copies still share
# all the rest.
case "$*" in *c++-header*)
  made=$(expr "$*" : '.* -o \([^ ]*\)')
  "$@" || exit
  # All that the compiler read. A blank within a path stands behind a backslash.
  sed 's/ \\$//; s/\\ /\x01/g' "$made.d" | tr ' \001' '\n ' | sed -n '/cmake_pch/d; /\//p' |
    xargs -d '\n' cat | cksum >"$made.sum"
  exit
  ;;
esac
export CCACHE_PCH_EXTSUM=1
exec ccache "$@"
