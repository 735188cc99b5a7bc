# What ./play and ./test share. To be sourced from the project's root.

# On standard error, like the build's progress, so that what the game prints can be sent to a file.
say() { printf '==> %s\n' "$*" >&2; }

fail() {
    say "$@"
    exit 1
}

install_missing_packages() {
    local packages plan
    packages=$(grep -v '^#' tools/packages.txt | paste -sd,)
    plan=$(apt-get satisfy --simulate --no-install-recommends "$packages" 2>/dev/null) &&
        ! grep -q '^Inst' <<<"$plan" && return

    say "Installing what is missing of tools/packages.txt"
    as_root "apt-get update -qq &&
        DEBIAN_FRONTEND=noninteractive apt-get satisfy -y -qq --no-install-recommends '$packages'" >&2 ||
        fail "The packages could not be installed."
}

# Debian lets only those use sudo who set no password for root.
as_root() {
    if ((EUID == 0)); then
        bash -c "$1"
    elif command -v sudo >/dev/null && sudo true; then
        sudo bash -c "$1"
    else
        say "This needs the password of root."
        su -l -c "$1"
    fi
}

# configure <preset>
configure() {
    local cmake
    cmake=$(cmake --version | grep -om1 '[0-9.]*$')
    # A new release of Debian brings a new CMake. It would look for the libraries where the old release had them.
    [[ -d build/$1/CMakeFiles/$cmake ]] || rm -rf "build/$1"
    [[ -f build/$1/build.ninja ]] || cmake --preset "$1" --log-level=WARNING >/dev/null ||
        fail "The build could not be configured."
}

# build <preset> <target>
build() {
    say "Building in build/$1"
    configure "$1"
    cmake --build "build/$1" --target "$2" >&2 || fail "The build failed."
}
