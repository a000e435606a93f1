#!/bin/sh
# The compiler behind ccache. The precompiled header knows its headers by their place, so each copy of the project makes its
# own. What it was made from is written beside it: by that alone ccache tells one from another, and the copies still share
# all the rest.
case "$*" in *c++-header*)
  made=CMakeFiles/parts.dir/cmake_pch.hxx.gch
  "$@" || exit
  tr -s ' \\' '\n' <"$made.d" | grep '/core/.*hpp$' | sort -u | xargs cat | cksum >"$made.sum"
  exit
  ;;
esac
export CCACHE_PCH_EXTSUM=1
exec ccache "$@"
