# Shared by ./run, ./test and .ci/run: installs what is missing, builds the program and its content.

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

give_up() {
    echo "$*" >&2
    exit 1
}

# need "why" package...: installs those of the Debian packages that are missing.
need() {
    local why=$1 package missing=()
    shift
    if ! command -v dpkg-query >/dev/null; then
        echo "This is no Debian system. Please see to it that $why is installed (on Debian: $*)."
        return
    fi

    for package; do
        [[ $(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null) == installed* ]] || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    echo "Installing $why: ${missing[*]}"
    local as_root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null || give_up "That takes root or sudo. Please have these packages installed and start again."
        as_root=(sudo)
    fi

    mkdir -p artifacts
    {
        [[ ${lists_are_fresh:-} ]] || "${as_root[@]}" apt-get update || true
        lists_are_fresh=yes
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
    } >artifacts/install.log 2>&1 || give_up "These packages could not be installed; artifacts/install.log says why."
}

need_to_play() {
    [[ $(dotnet --list-sdks 2>/dev/null) =~ (^|$'\n')(1[0-9]|[2-9][0-9])\. ]] || give_up "Lantern River needs the .NET 10 SDK. Please install it and start again."
    need "the script runtime" libluajit-5.1-2 lua-cjson lua-lpeg lua-socket
    need "the type for Chinese and English" fonts-noto-cjk
}

need_a_window() {
    need "OpenGL and what opens a window" libgl1 libgl1-mesa-dri libglx-mesa0 libx11-6 libxcursor1 libxi6 libxinerama1 libxrandr2
    need "the way to the sound device" libpulse0
}

# program NAME: the path of a built project's program.
program() {
    echo "artifacts/bin/$1/release/$1.dll"
}

# build PROJECT...: quiet unless something is wrong.
build() {
    local project said
    echo "Building..."
    for project; do
        said=$(dotnet build "$project" -c Release -v:quiet 2>&1) || give_up "$said"$'\n'"The build has failed."
    done
    dotnet "$(program ContentBuilder)" || give_up "The content has faults; they are named above."
}

# start_server FOLDER [OPTION...]: sets server_pid once it listens; fails with 1 when it has ended instead,
# and with 2 when another runs on that folder.
start_server() {
    local folder=$1 lock
    shift
    mkdir -p "$folder"

    # The server inherits the lock and holds it to its end, so that a second start leaves its log alone.
    exec {lock}>>"$folder/server.log"
    flock -n "$lock" || { exec {lock}>&-; return 2; }
    : >"$folder/server.log"
    dotnet "$(program Server)" --data "$folder" "$@" >"$folder/server.log" 2>&1 &
    server_pid=$!
    exec {lock}>&-
    until grep -q '^Listening' "$folder/server.log"; do
        kill -0 "$server_pid" 2>/dev/null || return 1
        sleep 0.05
    done
}

stop_server() {
    if [[ ${server_pid:-} ]] && kill "${1:--TERM}" "$server_pid" 2>/dev/null; then
        wait "$server_pid" 2>/dev/null || true
    fi
    server_pid=
}
