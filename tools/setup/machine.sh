# Functions for ./play, ./test and ./bench. They install what is missing, build the code and run it.

export DOTNET_NOLOGO=1
# Where CDPATH is set, cd may also print the folder.
checkout="$(CDPATH="" cd "$(dirname "${BASH_SOURCE[0]}")/../.." && pwd)"

need_dotnet() {
  if ! command -v dotnet >/dev/null 2>&1 || ! dotnet --list-sdks 2>/dev/null | grep -q '^1[0-9]\.'; then
    echo "Streethaul needs the .NET SDK 10 or newer. Get it from https://dotnet.microsoft.com/download" >&2
    exit 1
  fi
}

# On Debian and Ubuntu, looks for the libraries that are needed for a window and for drawing without a graphics card. Root gets them installed, as in a
# container. Everybody else is told how to install them.
need_graphics() {
  command -v apt-get >/dev/null 2>&1 || return 0
  local needed=(libgl1 libegl1 libgl1-mesa-dri libxkbcommon0 "$@") missing=() package
  dpkg -s "${needed[@]}" >/dev/null 2>&1 && return 0
  for package in "${needed[@]}"; do
    dpkg -s "$package" >/dev/null 2>&1 || missing+=("$package")
  done
  if [ "$(id -u)" -ne 0 ]; then
    echo "The game's window may need libraries that are missing here. To install them: sudo apt-get install ${missing[*]}" >&2
    return 0
  fi
  echo "Installing what the game's window needs: ${missing[*]}"
  apt-get update -qq >/dev/null && \
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null || \
    echo "That failed; the game may not find a way to draw." >&2
}

# Builds the given project, or all projects if none is given. Does nothing if no file has changed since the last build. Prints only errors, and a
# note that the first build takes longer.
build() {
  local made="$checkout/engine/obj" said
  local last="$made/built-$(basename "${1:-all}")"
  ! is_up_to_date "$last" || return 0
  [ -d "$made" ] || echo "Building Streethaul; the first time takes a minute or two." >&2
  # The time of the build is taken before it begins, so that a file that is saved during the build counts as newer.
  mkdir -p "$made"
  # Two builds at once, such as those of two games started together, would write the same files.
  exec 8>"$made/building"
  ! command -v flock >/dev/null 2>&1 || flock 8
  if ! is_up_to_date "$last"; then
    # If the build created these folders, their parents would be newer than it, and the next start would build again.
    find "$checkout" -name '*.csproj' -execdir mkdir -p bin obj \;
    touch "$last-begun"
    # The compiler's server outlives this build, so it must not keep the lock.
    said=$(dotnet build "$@" -c Release -v quiet --nologo -clp:ErrorsOnly 8>&-) || { echo "$said" >&2; exit 1; }
    mv "$last-begun" "$last"
  fi
  exec 8>&-
}

# True if no file or folder is newer than the given file, whose time is that of the last build. Asking the compiler would take ten seconds.
is_up_to_date() {
  [ -e "$1" ] && [ -e "$checkout/engine/bin/Release/net10.0/Streethaul.Engine.dll" ] &&
    [ -z "$(find "$checkout" \( -name bin -o -name obj -o -name .git \) -prune -o -newer "$1" -print -quit)" ]
}

# Replaces the script by the program. These settings belong to those in app/Runtime.props, but they can be set only by environment variables.
run() {
  # Limits generation 1 to 1 MB (the number is hexadecimal), so that no garbage collection has to move much.
  export DOTNET_GCGen1MaxBudget=100000
  # For the C library on Linux: returns memory that the graphics driver has freed to the system. Otherwise each large buffer that is replaced by a
  # larger one leaves unused memory behind, and the game needs more and more for hours.
  export MALLOC_ARENA_MAX=2 MALLOC_MMAP_THRESHOLD_=4194304
  exec dotnet "$@"
}

# Checks that the given files, or all files if none is given, have the layout of .editorconfig and no long lines. It needs no build.
check_layout() {
  local said bad=0
  said=$(long_lines "$@")
  if [ -n "$said" ]; then
    printf 'Lines of more than 140 columns; give each argument, condition or link of a chain its own:\n%s\n' "$said" >&2
    bad=1
  fi
  if ! said=$(dotnet format whitespace . --folder --verify-no-changes ${1:+--include "$@"} 2>&1); then
    echo "Run 'dotnet format whitespace . --folder' to lay these out like the rest:" >&2
    sed -E 's/(\.cs)\([0-9].*/\1/' <<<"$said" | sort -u >&2
    bad=1
  fi
  return $bad
}

# Prints file and number of each line over 140 columns. Lines that contain only one string, or a link in a comment, may be longer.
long_lines() {
  local text='\$*""".*"""|"([^"\\]|\\.)*"|\$"([^"\\{]|\\.|\{\{|\{([^"{}]|"[^"]*")*\})*"'
  LC_ALL=C.UTF-8 grep -rHnE --include='*.cs' --exclude-dir={bin,obj} '^.{141}' "${@:-.}" |
    grep -vE "^[^:]*:[0-9]+: *(([+?:] )?($text)[]),;}]*|//.*https?://.*)\$" | cut -d: -f1,2
}

# Prints the names of the C# files that differ from the last commit.
changed_code() {
  git diff --name-only --relative --diff-filter=d HEAD -- '*.cs'
  git ls-files --others --exclude-standard -- '*.cs'
}
