# Shared by ./run, ./test and .ci/run: installs what is missing, builds the program and its content.

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

give_up() {
    echo "$*" >&2
    exit 1
}

need_sdk() {
    [[ $(dotnet --list-sdks 2>/dev/null) =~ (^|$'\n')(1[0-9]|[2-9][0-9])\. ]] || give_up "Lantern River needs the .NET 10 SDK. Please install it and start again."
}

to_play=(libluajit-5.1-2 lua-cjson lua-lpeg lua-socket fonts-noto-cjk)
for_a_window=(libgl1 libgl1-mesa-dri libglx-mesa0 libx11-6 libxcursor1 libxi6 libxinerama1 libxrandr2 libpulse0)

# need PACKAGE...: installs those of the Debian packages that are missing.
need() {
    local package missing=()
    if ! command -v dpkg-query >/dev/null; then
        echo "This is no Debian system. Please see to it that what these packages hold is installed: $*"
        return
    fi

    for package; do
        [[ $(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null) == installed* ]] || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    local as_root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null || give_up "These packages are missing, and installing them takes root or sudo: ${missing[*]}"
        as_root=(sudo)
    fi

    echo "Installing ${missing[*]}"
    mkdir -p artifacts
    {
        [[ ${lists_are_fresh:-} ]] || "${as_root[@]}" apt-get update || true
        lists_are_fresh=yes
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 install -y --no-install-recommends "${missing[@]}"
    } >artifacts/install.log 2>&1 || give_up "These packages could not be installed; artifacts/install.log says why."
}

# need_to_write FOLDER: if one can't, says what helps without taking anything from anybody.
need_to_write() {
    local folder=$1 locked=$1
    if mkdir -p "$folder" 2>/dev/null; then
        locked=$(find "$folder" ! -writable -print -quit)
        [[ $locked ]] || return 0
    else
        until [[ -e $folder ]]; do folder=$(dirname "$folder"); done
        [[ ! -w $folder ]] || give_up "The folder $1 could not be made, so the disk is probably full. Please free some space, and start again."
        locked=$folder
    fi

    folder=$(realpath "$folder") locked=$(realpath "$locked")
    if [[ $(LC_ALL=C touch -c "$locked" 2>&1) == *Read-only* ]]; then
        give_up "$locked lies on a disk that can only be read, and Lantern River must write there."
    elif [[ -O $locked ]]; then
        give_up "$locked is write-protected. This ends it: chmod -R u+w ${folder@Q}"
    elif [[ $(stat -c %U "$locked") == root && ($folder == "${HOME:-~}"/* || -O $(dirname "$folder")) ]]; then
        # A start as root has left it behind.
        give_up "$locked belongs to root. This makes it yours: sudo chown -R $(id -un) ${folder@Q}"
    else
        give_up "$locked belongs to $(stat -c %U "$locked"). Please copy Lantern River to a folder of your own, and start it there."
    fi
}

# program NAME: the path of a built project's program.
program() {
    echo "artifacts/bin/$1/release/$1.dll"
}

# build PROJECT...: quiet unless something is wrong, and done at once when no source has changed since the last time.
build() {
    local stamp
    stamp=artifacts/$(basename "$1").built
    ! is_newest "$stamp" || return 0
    need_to_write artifacts
    exec 9>artifacts/build.lock
    flock 9
    if ! is_newest "$stamp"; then
        echo "Building..."
        touch "$stamp.new"
        # The compiler stays in memory, and would keep the lock.
        build_now "$@" 9>&-
        mv "$stamp.new" "$stamp"
    fi

    exec 9>&-
}

is_newest() {
    [[ -f $1 && -f artifacts/content/BuildSettings.json && ! $(find src protocol content tests bench Directory.* -cnewer "$1" -print -quit) ]]
}

build_now() {
    local project said
    for project; do
        said=$(dotnet build "$project" -c Release -v:quiet 2>&1) || give_up "$said"$'\n'"The build has failed."
    done
    dotnet "$(program ContentBuilder)" || give_up "The content has faults; they are named above."
}

# start_server FOLDER [OPTION...]: sets server_pid once it listens. Fails when it has ended instead, or another runs on that folder; server_fault says which.
start_server() {
    local folder=$1 log=$1/server.log lock latest=$((SECONDS + 20))
    local mute="Nothing can be written to $folder, so the disk is probably full. Please free some space, and start again."
    shift

    # The server inherits the lock and holds it to its end, so that a second start leaves its log alone. One that somebody has emptied says nothing, hence the limit.
    server_fault=$mute
    mkdir -p "$folder" && exec {lock}>>"$log" || return 1
    until flock -n "$lock"; do
        server_fault="A server runs already."
        ! is_serving "$log" && ((SECONDS < latest)) || { exec {lock}>&-; return 1; }
        sleep 0.05
    done

    : >"$log"
    # In a session of its own it outlives the terminal, as long as another game needs it.
    setsid dotnet "$(program Server)" --data "$folder" "$@" >"$log" 2>&1 &
    server_pid=$!
    exec {lock}>&-
    until is_serving "$log"; do
        if ! kill -0 "$server_pid" 2>/dev/null; then
            server_fault=$(tail -n 1 "$log")
            : "${server_fault:=$mute}"
            return 1
        fi
        sleep 0.05
    done
}

# While a server begins or ends it holds its log too, but nobody can join it.
is_serving() {
    grep -q '^Listening' "$1" && ! grep -q '^Ending' "$1"
}

stop_server() {
    if [[ ${server_pid:-} ]] && kill "${1:--TERM}" "$server_pid" 2>/dev/null; then
        wait "$server_pid" 2>/dev/null || true
    fi
    server_pid=
}
