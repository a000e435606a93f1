# What ./play, ./test and ./bench share. They source it at the top of the repository.
set -u -o pipefail

fail() {
  echo "$*" >&2
  exit 1
}

# The compiler and its helpers, the libraries, and drivers that draw without a graphics card.
packages=(g++ cmake ninja-build pkgconf ccache mold
  libsdl2-dev libepoxy-dev libopenal-dev libsndfile1-dev libpng-dev nlohmann-json3-dev doctest-dev
  libgl1 libegl1 libgl1-mesa-dri)

install_missing() {
  command -v apt-get >/dev/null || return 0 # elsewhere these packages are the player's own business
  local missing
  missing=$(comm -23 <(printf '%s\n' "${packages[@]}" | sort) \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null | sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0

  local apt=(env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get)
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "Some packages are missing, and only root can install them: apt-get install" $missing
    sudo true || fail "Some packages are missing. Somebody who may has to run: apt-get install" $missing
    apt=(sudo "${apt[@]}")
  fi
  echo "Installing from Debian's packages, which takes a minute or two:" $missing
  trap 'fail "Stopped."' INT
  local install=("${apt[@]}" -o DPkg::Lock::Timeout=120 install -y --no-install-recommends $missing)
  # The lists of packages may be missing or too old: only then are they fetched.
  logged "${install[@]}" || { logged "${apt[@]}" update && logged "${install[@]}"; } ||
    { tail -n 5 build/install.log >&2; fail "The packages could not be installed: see build/install.log."; }
  trap - INT
}

# Runs a command of apt's. Its many lines go into a file; told is how much there is to load, and each new stage.
logged() {
  local line now stage=
  "$@" </dev/null 2>&1 | while IFS= read -r line; do
    echo "$line"
    case $line in
      "Need to get "* | "After this "*) now=$line ;;
      Get:*) now=Loading... ;;
      "Unpacking "*) now=Unpacking... ;;
      "Setting up "*) now="Setting up..." ;;
    esac
    [ "$stage" = "${now=}" ] || echo "  $now" >&3
    stage=$now
  done 3>&1 >build/install.log
}

# build KIND TARGET [OPTION...]: builds one program in build/KIND.
build() {
  local folder=build/$1 target=$2 home cache
  shift 2
  # Built by somebody else, or in a place that can't be written: it is whole all the same.
  if [ ! -w "$folder" ] && [ -x "$folder/$target" ]; then
    if [ -w . ] && [ -n "$(find CMakeLists.txt engine game tools -newer "$folder/$target" -print -quit)" ]; then
      echo "This is an older build: the folder build/ belongs to $(stat -c %U build), and can't be written." >&2
      echo "To have it back: sudo chown -R $(id -un) build" >&2
    fi
    return 0
  fi
  mkdir -p build 2>/dev/null && [ -w build ] || fail "Nothing is built here yet, and this folder can't be written: $PWD"
  case $PWD in *[\#\$\;]*) fail "Nothing can be built in a folder with #, \$ or ; in its name: $PWD" ;; esac
  install_missing
  # Everything in there is known by the place where it was built.
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
  [ "$home" -ef . ] || rm -rf "$folder"
  cache=$(ccache -k cache_dir 2>/dev/null)
  mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ] || export CCACHE_DISABLE=1
  if [ ! -e "$folder/build.ninja" ]; then
    mkdir -p "$folder"
    cmake -G Ninja -B "$folder" "$@" >"$folder/configure.log" 2>&1 ||
      { cat "$folder/configure.log" >&2; fail "The build could not be set up: see above."; }
  fi
  trap 'fail "Stopped. The next start goes on from here."' INT
  local how=(-j "$(nproc)" -C "$folder" "$target")
  if [ -t 1 ]; then
    ninja "${how[@]}" >&2
  else # without the endless line of a command that failed
    ninja --quiet "${how[@]}" 2>&1 | sed "/^ninja: no work to do/d" | cut -c 1-300 >&2
  fi || fail "The program does not build: see the first error above."
  trap - INT
}
