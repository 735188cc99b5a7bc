# What ./play and ./test share. To be sourced from the project's root.

# On standard error, like the build's progress, so that what the game prints can be sent to a file.
say() { printf '==> %s\n' "$*" >&2; }

fail() {
    say "$@"
    exit 1
}

install_missing_packages() {
    local packages plan as_root=()
    packages=$(grep -v '^#' tools/packages.txt | paste -sd,)
    plan=$(apt-get satisfy --simulate --no-install-recommends "$packages" 2>/dev/null) &&
        ! grep -q '^Inst' <<<"$plan" && return

    say "Installing what is missing of tools/packages.txt"
    ((EUID == 0)) || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get satisfy -y -qq --no-install-recommends "$packages" >&2 ||
        fail "The packages could not be installed."
}

# configure <preset>
configure() {
    [[ -f build/$1/build.ninja ]] || cmake --preset "$1" --log-level=WARNING >/dev/null ||
        fail "The build could not be configured."
}

# build <preset> <target>
build() {
    say "Building in build/$1"
    configure "$1"
    cmake --build "build/$1" --target "$2" >&2 || fail "The build failed."
}
