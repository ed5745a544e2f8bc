# What ./run and ./test share: setting the machine up and building. They source this file from the root of the
# repository. Everything here talks on standard error and reads no input: both streams belong to the game.

# fail MESSAGE: one clear line, and the exit status of everything that the user has to mend.
fail() {
    echo "${0##*/}: $1" >&2
    exit 2
}

# set_up: installs what is missing. Costs a fraction of a second when nothing is.
set_up() {
    install_debian_packages
    install_pictures_and_fonts
} </dev/null >&2

# build PRESET [TARGET...]: brings the targets (all of them if none is named) up to date in build/PRESET.
build() {
    local preset=$1 folder=build/$1
    shift
    # After a "sudo ./run" some of it is root's, and ninja's own words don't say what to do.
    local foreign
    foreign=$(find build ! -writable -print -quit 2>/dev/null || true)
    [ -z "$foreign" ] ||
        fail "$foreign belongs to $(stat -c %U "$foreign"); run this as root: chown -R $(id -un) ${PWD@Q}"
    local made_for
    made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
    if [ ! "$made_for" -ef . ]; then
        # The first build, or that of a checkout that was copied: it would go on building the other one's sources.
        cmake --fresh --preset "$preset"
    elif [ ! -e "$folder/build.ninja" ] || [ CMakePresets.json -nt "$folder/build.ninja" ]; then
        cmake --preset "$preset"
    fi
    cmake --build "$folder" --target "${@:-all}"
} </dev/null >&2

install_debian_packages() {
    command -v dpkg-query >/dev/null ||
        fail "this is no Debian system; install what tools/setup/debian-packages.txt lists, then use cmake"

    local wanted installed missing
    wanted=$(sed 's/#.*//' tools/setup/debian-packages.txt | xargs -n1 | sort)
    # Packages that dpkg has never heard of make it fail, and are just the ones to install.
    installed=$({ dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null || true; } |
        sed -n 's/^installed //p' | sort -u)
    missing=$(comm -23 <(echo "$wanted") <(echo "$installed") | xargs)
    # Debian's npm would clash with a Node.js that came from elsewhere.
    command -v npm >/dev/null || missing+=" npm"
    [ -n "$missing" ] || return 0

    # Not even a conflict may cost the user a package.
    local install="apt-get install --yes --no-remove --no-install-recommends $missing"
    [ "$(id -u)" = 0 ] || fail "packages are missing; run this as root: sh -c 'apt-get update && $install'"
    export DEBIAN_FRONTEND=noninteractive
    apt-get update || echo "Some package lists are out of date; trying all the same."
    $install || fail "could not install the missing packages: $missing"
}

install_pictures_and_fonts() {
    # A linked folder belongs to another checkout, and npm would empty it first.
    [ ! -L node_modules ] || return 0
    local installed=node_modules/.installed-lock.json
    cmp -s package-lock.json "$installed" && return 0
    # They are plain data: no package has a reason to run a script.
    npm ci --ignore-scripts || fail "could not install the pictures and fonts that package-lock.json lists"
    cp package-lock.json "$installed"
}
