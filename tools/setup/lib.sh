# Shared by ./play, ./test and .ci/run: Debian package installation, building, packing and the virtual screen. Source it with the
# repository's root as the working directory.

say() { printf '\033[2m%s\033[0m\n' "$*" >&2; }

# ALSA, whose name depends on the Debian version, comes with ffmpeg.
packages=(libluajit-5.1-2 lua-lpeg libwebp7 zlib1g fonts-wqy-microhei libgl1 libgl1-mesa-dri libegl1
  libxext6 libxcursor1 libxi6 libxrandr2 libxkbcommon0 ffmpeg)
screen_packages=(xvfb xdotool imagemagick)

install_packages() {
  local missing=() name
  for name in "$@"; do
    [ -f "/var/lib/dpkg/info/$name.list" ] || compgen -G "/var/lib/dpkg/info/$name:*.list" >/dev/null || missing+=("$name")
  done
  [ ${#missing[@]} -eq 0 ] && return
  say "installing ${missing[*]}"
  local as_root=""
  [ "$(id -u)" -eq 0 ] || as_root=sudo
  { $as_root apt-get update && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y --no-install-recommends "${missing[@]}"; } \
    >out/setup.log 2>&1 || { tail -n 20 out/setup.log >&2; say "these packages could not be installed: ${missing[*]}"; exit 1; }
}

need_dotnet() {
  command -v dotnet >/dev/null || { say "the .NET 10 SDK is missing: install it so that 'dotnet' is on the path"; exit 1; }
}

# Builds the target, unless no source is newer than its last build or the last build of the solution.
build() {
  local target=$1 stamp
  for stamp in "out/built-$(basename "$1").stamp" out/built-EbonClient.slnx.stamp; do
    if [ -f "$stamp" ] && [ -z "$(find src tools tests bench ./*.props ./*.slnx .editorconfig \
        \( -name bin -o -name obj \) -prune -o -newer "$stamp" -print -quit)" ]; then
      return
    fi
  done
  say "building $target"
  local started=out/building.$$
  touch "$started"
  dotnet build "$target" -c Release -v quiet -nologo -clp:NoSummary >out/build.log 2>&1 || { cat out/build.log >&2; rm "$started"; exit 1; }
  mv "$started" "out/built-$(basename "$target").stamp"
}

packer=tools/Packer/bin/Release/net10.0/packer

# Packs the sources in $1 into $2, incrementally.
pack() {
  build tools/Packer/Packer.csproj
  say "packing $1 into $2"
  "$packer" "$1" "$2" >&2
}

# Packs the sample game into out/sample, unless neither its sources nor the packer are newer.
pack_sample() {
  build tools/Packer/Packer.csproj
  local packed=out/sample/packed.stamp started=out/packing.$$
  if [ -f "$packed" ] && [ -z "$(find sample "$packer.dll" -cnewer "$packed" -print -quit)" ]; then
    return
  fi
  touch "$started"
  pack sample out/sample || { rm "$started"; exit 1; }
  mv "$started" "$packed"
}

# Starts a virtual screen of 1280 x 720 that ends with the script, and points DISPLAY at it.
virtual_screen() {
  install_packages "${screen_packages[@]}"
  local number=out/display.$$
  # Without -noreset the server resets when its last window closes, and refuses clients that connect at that moment.
  Xvfb -displayfd 3 -noreset -screen 0 1280x720x24 -nolisten tcp 3>"$number" >/dev/null 2>&1 &
  screen_pid=$!
  trap 'kill "$screen_pid" 2>/dev/null' EXIT
  for _ in $(seq 100); do [ -s "$number" ] && break; sleep 0.05; done
  [ -s "$number" ] || { say "the virtual screen did not start"; exit 1; }
  export DISPLAY=":$(cat "$number")" SDL_VIDEO_DRIVER=x11   # on a Wayland desktop, windows would open there
  rm -f "$number"
}

mkdir -p out
# If a build created these folders, the projects' own would be newer than its timestamp.
find src tools tests bench -name '*.csproj' -printf '%h/bin\0%h/obj\0' | xargs -0 mkdir -p
files=$(ulimit -Hn)
[ "$files" = unlimited ] || [ "$files" -ge 256 ] || { say "only $files files may be open at once here, and .NET needs 256: see 'ulimit -n'"; exit 1; }
