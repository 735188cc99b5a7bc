# What ./play and ./test share. To be sourced from the project's root.

# On standard error, like the build's progress, so that what the game prints can be sent to a file.
say() { printf '==> %s\n' "$*" >&2; }

fail() {
    say "$@"
    exit 1
}

install_missing_packages() {
    local package missing=() as_root=()
    while read -r package; do
        [[ $(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done < <(grep -v '^#' tools/packages.txt)
    ((${#missing[@]} > 0)) || return 0

    say "Installing ${missing[*]}"
    ((EUID == 0)) || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2 ||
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
