# What ./play, ./test and ./bench share. They source it at the top of the repository.
set -u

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

  local apt=(env DEBIAN_FRONTEND=noninteractive apt-get)
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "Some packages are missing, and only root can install them: apt-get install" $missing
    apt=(sudo "${apt[@]}")
  fi
  echo "Installing from Debian's packages:" $missing
  mkdir -p build
  local install=("${apt[@]}" -o DPkg::Lock::Timeout=120 install -y --no-install-recommends $missing)
  # The lists of packages may be missing or too old: only then are they fetched.
  "${install[@]}" >build/install.log 2>&1 </dev/null ||
    { "${apt[@]}" update && "${install[@]}"; } >build/install.log 2>&1 </dev/null ||
    { tail -n 5 build/install.log >&2; fail "The packages could not be installed: see build/install.log."; }
}

# build KIND TARGET [OPTION...]: builds one program in build/KIND.
build() {
  local folder=build/$1 target=$2
  shift 2
  install_missing
  if [ ! -e "$folder/build.ninja" ]; then
    mkdir -p "$folder"
    cmake -G Ninja -B "$folder" "$@" >"$folder/configure.log" 2>&1 ||
      { cat "$folder/configure.log" >&2; fail "The build could not be set up: see above."; }
  fi
  local how=(-l $(($(nproc) * 4)) -C "$folder" "$target") # others may build here, too
  if [ -t 1 ]; then
    ninja "${how[@]}" >&2
  else # without the endless line of a command that failed
    (set -o pipefail && ninja --quiet "${how[@]}" 2>&1 | cut -c 1-300 >&2)
  fi || fail "The program does not build: see the first error above."
}
