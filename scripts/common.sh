# What ./play, ./test, ./drive and ./bench share: installing what is missing, building what is newer.
set -euo pipefail
case " $* " in *" --help "* | *" -h "*)
  sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$0" # what each script begins with
  exit ;;
esac
if [ "$(id -u)" = 0 ] && [ "${SUDO_USER:-root}" != root ] && [ "$(stat -c %U "$0" 2>/dev/null)" = "$SUDO_USER" ]; then
  exec sudo -u "$SUDO_USER" -H --preserve-env=PATH,DISPLAY,XAUTHORITY,WAYLAND_DISPLAY,XDG_RUNTIME_DIR -- "$0" "$@" # else what is built here would be root's, and nobody else's
fi
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
export DOTNET_GCgen0size=0x1000000 # new objects are looked through every 16 MB: with less, as where a machine hides its cache, pages wait for that as they open
configuration=Release

say() { printf '%s\n' "$*" >&2; }
die() { say "$*"; exit 1; }

needs_sdk="The .NET 10 SDK is missing: see https://dotnet.microsoft.com/download"

# has_library NAME: does the loader find this shared library?
has_library() { grep -q "$1" <<<"$(ldconfig -p 2>/dev/null || /sbin/ldconfig -p 2>/dev/null)"; }

# install_missing [display]: system packages that the game needs; with "display" also the virtual screen of the tests.
install_missing() {
  command -v dotnet >/dev/null || die "$needs_sdk"
  [ "$(uname)" = Linux ] || return 0
  local wanted=() font=()
  has_library libphysfs.so.1 || wanted+=(libphysfs1)
  has_library liblzma.so.5 || wanted+=(liblzma5)
  has_library libfontconfig.so.1 || wanted+=(libfontconfig1)
  has_library libGL.so.1 || wanted+=(libgl1)
  has_library libEGL.so.1 || wanted+=(libegl1)
  compgen -G "/usr/lib/*/dri/*_dri.so" >/dev/null || compgen -G "/usr/lib*/dri/*_dri.so" >/dev/null || wanted+=(libgl1-mesa-dri)
  [ -n "$(fc-list "Noto Sans CJK SC" 2>/dev/null | head -n 1)" ] || font=(fontconfig fonts-noto-cjk)
  if [ "${1:-}" = display ]; then
    command -v Xvfb >/dev/null || wanted+=(xvfb)
    command -v xdotool >/dev/null || wanted+=(xdotool)
  fi
  if ! command -v apt-get >/dev/null; then
    [ ${#wanted[@]} -eq 0 ] || die "Please install these first: ${wanted[*]}"
    return 0 # without its font the game takes another, and says so
  fi
  if [ ${#wanted[@]} -gt 0 ]; then
    install_packages "${wanted[@]}" || die "Installing failed. Please install these by hand: ${wanted[*]}"
  fi
  if [ ${#font[@]} -gt 0 ] && ! install_packages "${font[@]}"; then
    [ -n "$(fc-list 2>/dev/null | head -n 1)" ] || die "There is no font here. Please install these by hand: ${font[*]}"
    say "The game takes another font until these are installed: ${font[*]}"
  fi
}

# install_packages NAME…: through apt-get, by whoever may.
install_packages() {
  local sudo=""
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || return 1
    sudo=sudo
  fi
  say "Installing $*"
  local patient=(-o Acquire::Retries=5 -o DPkg::Lock::Timeout=600) # a mirror may falter, and a fresh system may be busy with its own updates
  $sudo apt-get "${patient[@]}" update -qq >&2 && DEBIAN_FRONTEND=noninteractive $sudo apt-get "${patient[@]}" install -y -qq --no-install-recommends "$@" >&2
}

# in_build_slot COMMAND…: at most three builds of one user at once, however many work trees there are.
in_build_slot() {
  local lock locks="${XDG_CACHE_HOME:-${HOME:-}/.cache}/vela"
  if ! command -v flock >/dev/null || ! mkdir -p "$locks" 2>/dev/null; then "$@"; return; fi
  while :; do
    for lock in 1 2 3; do
      { exec 9>"$locks/build-$lock.lock"; } 2>/dev/null || { "$@"; return; }
      if flock -n 9; then
        "$@" 9>&-
        local result=$?
        exec 9>&-
        return $result
      fi
      exec 9>&-
    done
    sleep 0.3
  done
}

# hold_tree, let_tree_go: two commands at once in one tree build it one after the other.
hold_tree() {
  mkdir -p .cache 2>/dev/null || true
  if command -v flock >/dev/null && { exec 7>.cache/lock; } 2>/dev/null; then flock 7; fi # nobody builds where nobody can write
}
let_tree_go() { exec 7>&-; }

# build [PROJECT…]: compiles what is newer than the last good build, for these projects or for all; without changes it costs nothing.
build() {
  hold_tree
  build_held "$@"
  let_tree_go
}

build_held() {
  local all=.cache/built names="$*"
  local stamp=$all${names:+-${names//[^A-Za-z]/-}} watched=(src benchmarks tests/Worker.cs tests/Directory.Build.props "$@") # what several projects share comes first
  [ $# -gt 0 ] || watched+=(tests)
  case " $names " in *" tests/Client.Tests "*) watched+=(tests/Drive tests/Engine.Tests) ;; *" benchmarks "*) watched+=(tests/Drive) ;; esac # it takes files of these
  if is_built "$all" || is_built "$stamp"; then
    return 0
  fi
  touch .cache/building 2>/dev/null || die "Nothing can be built here, as this folder can't be written: $PWD"
  compiled >.cache/building
  local targets=${names/benchmarks/Bench} # a project without a folder goes by its own name
  targets=${targets//\//\\}
  targets=${targets//./_} # so the solution calls them
  libraries "$@"
  local builders=4
  [ $# -eq 0 ] || [ ! -e "$(program src/Client Client)" ] || builders=1 # each of them takes seconds to begin: more than it saves where little is new
  say "Building"
  in_build_slot dotnet msbuild Vela.slnx -restore ${targets:+"-t:${targets// /;}"} -p:Configuration=$configuration ${only:+"$only"} -v:quiet -clp:NoSummary -nologo -m:$builders >&2 7>&- || die "The build failed."
  { cat .cache/building && find src tests benchmarks -path "*/bin/$configuration/*" -type f; } >.cache/there
  touch -r .cache/building .cache/there # what was changed while it built is newer
  mv .cache/there "$stamp"
  list_hooks
}

# libraries PROJECT…: downloads what these are built with, the first time. "only" tells the build that it needs no others.
libraries() {
  local files version
  files=$(for project in "$@"; do printf '%s;' "$PWD/$project"/*.csproj; done)
  only=${files:+"-p:RestoreGraphProjectInput=\"${files%;}\""}
  [ ! -e src/Engine/obj/project.assets.json ] || return 0
  version=$(dotnet --version 2>/dev/null || true)
  [ "${version%%.*}" -ge 10 ] 2>/dev/null || die "$needs_sdk${version:+. The one here is $version}"
  say "Downloading libraries: 170 MB, unless they are here already"
  local told=.cache/libraries.log
  dotnet msbuild Vela.slnx -t:Restore ${only:+"$only"} -v:quiet -clp:NoSummary -nologo >$told 2>&1 7>&- && return 0
  ! grep -q NU1301 $told || die "The first start needs the network, to download libraries."
  sort -u $told >&2
  die "The libraries can't be downloaded."
}

# is_built STAMP: since then nothing that is compiled has changed, and nothing is gone of what it was built from and into: the stamp lists that.
is_built() {
  [ -s "$1" ] && tr '\n' '\0' <"$1" | xargs -0 ls >/dev/null 2>&1 && [ -z "$(compiled -newer "$1" -print -quit)" ]
}

# compiled [CONDITION…]: lists the files that programs are made of.
compiled() {
  find "${watched[@]}" Directory.* Vela.slnx \( -name bin -o -name obj \) -prune -o \
    -type f \( -name '*.cs' -o -name '*.csproj' -o -name '*.props' -o -name '*.slnx' -o -name '*.shader' -o -name '*.glsl' -o -name '*.tsv' \) "${@:--print}"
}

# list_hooks: the compiler drops the call of a hook that no feature fills yet. Here they stand, by their class.
list_hooks() {
  find src/Client \( -name bin -o -name obj \) -prune -o -name '*.cs' -exec cat {} + | awk '
    /^([a-z]+ )*class [A-Za-z]/ { owner = $0; sub(/.*(^| )class /, "", owner); sub(/[^A-Za-z0-9_].*/, "", owner) }
    /partial void [A-Za-z]/ && before $0 !~ /LibraryImport/ {
      hook = $0; sub(/.*partial void /, "", hook); sub(/\(.*/, "", hook)
      if ($0 ~ /\); *(\/\/.*)?$/ && $0 !~ /=>/) waits[owner "." hook]; else filled[owner "." hook]
    }
    { before = $0 }
    END { for (hook in waits) if (!(hook in filled)) print hook }' | sort >.cache/hooks.txt
  [ ! -s .cache/hooks.txt ] || say "$(wc -l <.cache/hooks.txt) hooks wait for their features: see .cache/hooks.txt"
}

# program NAME: the built program of src/NAME, tests/NAME or benchmarks.
program() { compgen -G "$1/bin/$configuration/net10.0/*/Vela.$2.dll" | head -n 1; }

# ahead PROGRAM…: puts the same programs with machine code in them beside these, and prints their names. Each start costs a
# second less, and no frame waits for the compiler. After a change it takes up to half a minute. What our code makes of the
# framework's lists and queries is in it as well, so it runs with that framework alone, to the last number of its version.
# To be called in a subshell, which keeps others from making the same until it ends.
ahead() {
  local made=.cache/ahead compiler="" framework="" program from to stand library code
  mkdir -p $made
  if command -v flock >/dev/null; then exec 8>$made/lock && flock 8; fi
  has_tools $made/tools || { dotnet msbuild scripts/Ahead.csproj -restore -t:Find -p:Into="$PWD/$made/tools" -v:quiet -nologo >&2 8>&- && has_tools $made/tools; } || return 1
  find $made -name '*.dll*' -mtime +2 -delete
  for program in "$@"; do
    from=$(dirname "$program") to=${from/$configuration/Ahead}
    stand=$(cksum "$from"/*.dll | cksum)$framework
    if [ "$(cat "$to/.stand" 2>/dev/null)" != "$stand" ]; then # else somebody may be playing with it
      rm -rf "$to"
      mkdir -p "$to"
      ln "$from"/*.* "$to"
      rm "$to"/*.runtimeconfig.json # a link: what is written there would change both
      for library in "$from"/*.runtimeconfig.json; do
        sed 's/"version": ".*"/"version": "'"${framework##*/}"'"/; s/"runtimeOptions": {/& "rollForward": "Disable",/' "$library" >"$to/${library##*/}"
      done
      for library in "$from"/{Vela.,Silk.,SDL3,SkiaSharp,NVorbis,Microsoft.Data.Sqlite,SQLitePCL,nunit.framework}*.dll; do
        [ -e "$library" ] || continue
        code=$made/$(cksum <"$library" | tr ' ' -)-${framework##*/}.dll
        if [ ! -e "$code" ]; then
          "$compiler" "$library" -o "$code.new" -O -r "$framework/*.dll" -r "$from/*.dll" \
            --inputbubble --inputbubbleref "$framework/*.dll" --compilebubblegenerics >/dev/null || return 1
          mv "$code.new" "$code"
        fi
        ln -f "$code" "$to/${library##*/}"
      done
      printf '%s' "$stand" >"$to/.stand"
    fi
    printf '%s\n' "$to/${program##*/}"
  done
}

# has_tools FILE: names compiler and framework as they stand there, if they are still here. Another dotnet may have come first in the path since.
has_tools() {
  { read -r compiler && read -r framework; } 2>/dev/null <"$1" && [ -x "$compiler" ] && [ -d "$framework" ] &&
    grep -qF "Microsoft.NETCore.App ${framework##*/} [" <<<"$(dotnet --list-runtimes)"
}

# content: makes what the game shows and plays of the recipes in content/; without changes it costs nothing.
content() {
  hold_tree
  content_held
  let_tree_go
}

content_held() {
  local stamp=.cache/content/.state
  if [ -e "$stamp" ] && [ -e .cache/content/assets/bundle ] && [ -z "$(find content src/Content/bin/$configuration -newer "$stamp" -print -quit)" ]; then
    return 0
  fi
  dotnet "$(program src/Content Content)" 7>&- || die "The content has errors."
}

# packages: the game in parts, for those who download it while they play.
packages() {
  hold_tree
  local stamp=.cache/packages/versions.xml
  if [ ! "$stamp" -nt .cache/content/.state ] || [ -n "$(find patch -newer "$stamp" -print -quit)" ]; then
    say "Packing"
    dotnet "$(program src/Content Content)" --packages .cache/packages 7>&- || die "The patch has errors."
    local downloaded # what ./play has of other packages than these is no use any more
    for downloaded in .run/packages/abversion/*.pkg; do
      cmp -s "$downloaded" ".cache/packages/${downloaded##*/}" || rm -rf .run/packages/abversion
    done
  fi
  let_tree_go
}
