# What ./run and ./test share; to be sourced by bash.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

fail() {
    echo "$*" >&2
    exit 1
}

installPackages() {
    command -v apt-get >/dev/null ||
        fail "This needs a Debian system: the packages are listed in tools/packages.txt."
    local wanted installed missing asRoot=()
    wanted=$(sed 's/#.*//; /^ *$/d' "$root/tools/packages.txt")
    installed=$(dpkg-query -W -f '${Package} ${db:Status-Status}\n' $wanted 2>/dev/null | sed -n 's/ installed$//p')
    missing=$(grep -vxF -e "$installed" <<<"$wanted" | xargs)
    [ -n "$missing" ] || return 0

    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Please install these packages as root: apt-get install $missing"
        asRoot=(sudo)
    fi
    echo "Installing $missing"
    mkdir -p "$root/build"
    local log=$root/build/install.log apt=(apt-get -qq -o DPkg::Lock::Timeout=120)
    {
        "${asRoot[@]}" "${apt[@]}" update &&
            "${asRoot[@]}" env DEBIAN_FRONTEND=noninteractive "${apt[@]}" install -y --no-install-recommends $missing
    } >"$log" 2>&1 </dev/null || {
        tail -n 5 "$log" >&2
        fail "The packages can't be installed; all that was said is in build/install.log."
    }
}

# build KIND [TARGET...]: KIND is plain, address or thread and names the folder below build/.
build() {
    local kind=$1 folder=$root/build/$1 sanitizer=
    shift
    [ "$kind" = plain ] || sanitizer=$kind
    if [ ! -f "$folder/build.ninja" ]; then
        mkdir -p "$folder"
        cmake -G Ninja -S "$root" -B "$folder" -DSANITIZE=$sanitizer >"$folder/configure.log" 2>&1 || {
            grep -A 12 'CMake Error' "$folder/configure.log" >&2
            fail "The build can't be set up; all that was said is in build/$kind/configure.log."
        }
    fi
    echo "Building in build/$kind"
    ninja -C "$folder" "$@" >"$folder/build.log" 2>&1 || {
        # The failed steps without their command lines, which are longer than all the rest.
        sed -n '/^FAILED/,$p' "$folder/build.log" | grep -vE '^(: && |env |cd |\[[0-9])' | head -n 60 >&2
        fail "The build failed; all that was said is in build/$kind/build.log."
    }
}
