# Plays the game from outside: a virtual screen, real mouse and key events, and the game's report of what its window says.
# The caller sets: out (a folder for logs and pictures), size (WxH) and locale (en_US or zh_CN).

# How long the window may keep one waiting, in seconds of the game's own. They pass slowly on a busy machine.
PATIENCE=90

# How many real seconds the game may stand still: while it starts, or in one frame.
STANDSTILL=600

fail() {
    import -window root "$out/failed.png" 2>/dev/null || true
    echo "The window says: $(cut -sf3 "$out/screen" 2>/dev/null | paste -sd '|')" >&2
    tail -n 20 "$out/game.log" >&2
    give_up "$* (see $out)"
}

open_screen() {
    Xvfb -displayfd 3 -screen 0 "${size}x24" -noreset 3>"$out/display" >"$out/xvfb.log" 2>&1 &
    screen_pid=$!
    until_true "a virtual screen" test -s "$out/display"
    export DISPLAY=":$(<"$out/display")"
}

close_everything() {
    kill ${game_pid:-} ${screen_pid:-} 2>/dev/null || true
    stop_server -KILL
}

# until_true "what" command...
until_true() {
    local what=$1 start now last=-1 moved=$SECONDS
    shift
    start=$(age)
    until "$@"; do
        now=$(age)
        [[ $now == "$last" ]] || moved=$SECONDS
        last=$now
        ((now < start + PATIENCE && SECONDS < moved + STANDSTILL)) || fail "Waited in vain for $what."
        [[ ! ${game_pid:-} ]] || kill -0 "$game_pid" 2>/dev/null || "$@" || fail "The game ended before $what."
        sleep 0.1
    done
}

# The seconds that the game has lived.
age() {
    local age=0
    [[ ! -s $out/screen ]] || read -r age <"$out/screen"
    echo "$age"
}

# live SECONDS: lets the game live for so long.
live() {
    until_true "$1 s to pass" is_older_than $(($(age) + $1))
}

is_older_than() {
    (($(age) > $1))
}

start_game() {
    : >"$out/screen"
    LC_ALL=$locale.UTF-8 dotnet "$(program Game)" --data "$out/home" --size "$size" --report "$out/screen" "$@" >>"$out/game.log" 2>&1 &
    game_pid=$!
    until_true "the window" find_window
}

find_window() {
    window=$(xdotool search --onlyvisible --name 'Lantern River' 2>/dev/null) && xdotool windowfocus --sync "$window" 2>/dev/null
}

game_has_ended() {
    ! kill -0 "$game_pid" 2>/dev/null
}

await_end() {
    until_true "the game's end" game_has_ended
    wait "$game_pid" || fail "The game ended with exit code $?."
    game_pid=
}

# named TABLE ID: the name in that row of a table whose second and third columns are the names.
named() {
    awk -F , -v id="$2" -v column="$([[ $locale == zh_CN ]] && echo 3 || echo 2)" '$1 == id { print $column }' "content/tables/$1MetaData.csv"
}

# words KEY [VALUE [VALUE]]: a text of the locale, with its gaps filled. What is no key stands for itself.
words() {
    local text
    text=$(sed -n "s/^ *\"$1\": \"\(.*\)\",\?\$/\1/p" "content/locales/$locale.json")
    text=${text:-$1}
    text=${text//'{0}'/${2:-}}
    printf '%s' "${text//'{1}'/${3:-}}"
}

place_of() {
    place=$(WANTED=$1 awk -F '\t' '$3 == ENVIRON["WANTED"] { place = $1 " " $2 } END { print place }' "$out/screen")
    [[ $place ]]
}

is_absent() {
    ! place_of "$1"
}

see() {
    until_true "\"$(words "$@")\"" place_of "$(words "$@")"
}

see_no() {
    until_true "the end of \"$(words "$@")\"" is_absent "$(words "$@")"
}

click() {
    see "$@"
    xdotool mousemove --window "$window" $place click 1
}

# keep_on "what" command...: repeats the command until the window says that.
keep_on() {
    local wanted
    wanted=$(words "$1")
    shift
    until_true "\"$wanted\"" says_after "$wanted" "$@"
}

says_after() {
    place_of "$1" || { "${@:2}"; place_of "$1"; }
}

# click_at X Y, in the points of a window of 1280 x 720.
click_at() {
    xdotool mousemove --window "$window" $((${size%x*} * $1 / 1280)) $((${size#*x} * $2 / 720)) click 1
}

hold() {
    xdotool keydown "$1" sleep "$2" keyup "$1"
}

press() {
    xdotool key "$@"
}

# Replaces what the field in focus holds.
write() {
    xdotool key ctrl+a
    xdotool type --delay 20 "$1"
}

# picture NAME: takes a screenshot, and fails if the window is blank.
picture() {
    sleep "${LINGER:-0}"
    import -window "$window" "$out/$1.png"
    (($(convert "$out/$1.png" -resize 160x90 -format %k info:) > 1000)) || fail "The window is blank at \"$1\"."
    echo "  $1 (${SECONDS} s)"
}
