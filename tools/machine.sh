# Functions shared by ./play, ./test and the other scripts. Installs or reports missing system packages.

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

# Makes the compiler independent of the system's locale and of the ICU library.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

# Mapping all compiled code twice, once writable and once executable, takes a sixth of the startup time.
export DOTNET_EnableWriteXorExecute=0

command -v dotnet >/dev/null || { echo "Install the .NET 10 SDK first: https://dot.net" >&2; exit 1; }

# For macOS, whose old bash doesn't support ${1,,}.
lower() { tr '[:upper:]' '[:lower:]' <<<"$1"; }

# need PACKAGE…: installs missing Debian packages, or tells the user which ones to install.
need() {
    command -v dpkg-query >/dev/null || return 0
    local package missing=() sudo=()
    for package in "$@"; do
        [[ $(dpkg-query -W -f='${Status}' "$package" 2>/dev/null) == *"ok installed" ]] || missing+=("$package")
    done
    (( ${#missing[@]} )) || return 0

    (( EUID == 0 )) || sudo=(sudo -n)
    echo "Installing ${missing[*]} …" >&2
    { "${sudo[@]}" apt-get update -qq && "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}"; } >/dev/null 2>&1 && return 0
    echo "Please run: sudo apt-get install ${missing[*]}" >&2
    exit 1
}

# need_drawing PACKAGE…: the packages for building and drawing the game, and the given ones.
need_drawing() { need ca-certificates libgl1 libgl1-mesa-dri libfontconfig1 fonts-noto-core fonts-noto-cjk "$@"; }

# Unpacks a full chat server into artifacts/prosody, for the tests. Installing it would start it, open to the network.
need_chat_server() {
    [[ ! -e artifacts/prosody/usr/bin/lua5.4 ]] && command -v dpkg >/dev/null || return 0
    local packages=artifacts/prosody/packages
    echo "Downloading a chat server …" >&2
    mkdir -p "$packages"
    ( cd "$packages" && { fetch_chat_server || { apt-get update && fetch_chat_server; }; } ) >/dev/null 2>&1 \
        || { echo "The chat server couldn't be downloaded." >&2; return 1; }
    for package in "$packages"/*.deb; do dpkg -x "$package" artifacts/prosody; done
}

fetch_chat_server() {
    # Minimal installations lack two libraries, whose package names differ between releases.
    apt-get download prosody prosody-modules lua5.4 lua-expat lua-filesystem lua-bitop lua-socket lua-sec \
        $(apt-cache depends lua5.4 prosody | grep -oE 'lib(readline|icu).*')
}

has_screen() { [[ $OSTYPE != linux* || -n ${DISPLAY:-}${WAYLAND_DISPLAY:-} ]]; }

# Starts a virtual screen for the rest of the script.
start_virtual_screen() {
    [[ $OSTYPE == linux* ]] || return 0
    need xvfb
    local number
    exec 9< <(exec Xvfb -displayfd 1 -screen 0 "${1:-1280x2048}x24" -nolisten tcp -noreset 2>/dev/null)
    trap "kill $! 2>/dev/null" EXIT
    read -r -u 9 number || { echo "The virtual screen didn't start. Is Xvfb installed?" >&2; exit 1; }
    export DISPLAY=":$number"
    unset WAYLAND_DISPLAY # Otherwise windows would open on the user's desktop.
}

# alone COMMAND…: runs a build command. If another one is running, waits until it has ended.
alone() {
    local status=0
    mkdir -p artifacts
    exec 8> artifacts/lock
    ! command -v flock >/dev/null || flock 8
    "$@" || status=$?
    exec 8>&-
    return $status
}

# build TARGET CONFIGURATION: only prints output if the build fails.
build() { alone compile "$@"; }

compile() {
    local output
    # "dotnet build" would leave two empty folders in /tmp each time. Closing 8 keeps the compiler server from holding the lock.
    output=$(dotnet msbuild "$1" -restore -p:Configuration="$2" -v:q -clp:NoSummary 2>&1 8>&-) && return 0
    sed "s|$PWD/||g; s| \[[^]]*proj\]\$||" <<<"$output" | awk '!seen[$0]++' >&2
    return 1
}
