# What ./play and ./test share. They call it in the project's folder.

# Installs the packages of tools/packages.txt that are missing.
install_missing() {
    local missing
    missing=$(comm -13 <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u) \
        <(sort -u tools/packages.txt))
    [ -z "$missing" ] || install_packages $missing
}

install_packages() {
    local as_root=
    echo "Installing what is missing:" "$@"
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || { echo "Without sudo, an administrator has to install these." >&2; return 1; }
        as_root=sudo
    fi
    $as_root apt-get update -q || echo "The package lists could not be renewed; trying with those at hand." >&2
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends "$@"
}

# The game server that the tests play against runs on Node.
install_server() {
    command -v npm >/dev/null || install_packages nodejs npm
    [ tools/server/node_modules/.package-lock.json -nt tools/server/package-lock.json ] ||
        npm ci --prefix tools/server --no-audit --no-fund --loglevel error
}

# build KIND FOLDER TARGET
build() {
    if [ ! -f "$2/build.ninja" ]; then
        echo "Preparing the first build in $2: it takes some minutes, later ones take seconds."
        cmake -G Ninja -S . -B "$2" -DCMAKE_BUILD_TYPE="$1" --log-level=WARNING
    fi
    cmake --build "$2" --target "$3"
}
