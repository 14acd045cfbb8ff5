/*
 * Holds shared identifiers, display formats and object names as constants, and turns stack traces
 * into a single line of limited length. The constants are plain values without state.
 * SanitizeStackTrace uses the stack trace constants in a fixed sequence: line breaks and tabs are
 * replaced first, then runs of spaces are shortened, and only then is the length checked, so the
 * limit applies to the finished text.
 */
namespace Streethaul.Util;

/// <summary>Texts and formats that several parts of the game use.</summary>
public static class StringHelper
{
    public const string
        APPLE_STORE_PLATFORM_IDENTIFIER = "APPLE_APP_STORE", GOOGLE_PLAY_PLATFORM_IDENTIFIER = "GOOGLE_PLAY",
        STEAM_PLATFORM_IDENTIFIER = "STEAM", IN_EDITOR_PLATFORM_IDENTIFIER = "EDITOR_TEST";

    // ---- what the driver says after a collision: a start, a middle, and what it costs ----

    public const string
        PENALTY_MESSAGE_START_WATCH_IT = "WATCH IT!",
        PENALTY_MESSAGE_START_DAMN = "DAMN!",
        PENALTY_MESSAGE_START_SERIOUSLY = "SERIOUSLY?!",
        PENALTY_MESSAGE_START_WATCH_OUT = "WATCH OUT!",
        PENALTY_MESSAGE_START_MY_TRUCK = "MY TRUCK!",
        PENALTY_MESSAGE_START_CAREFUL = "CAREFUL!",
        PENALTY_MESSAGE_MID_SCRATCHED_PAINT = "You scratched the paint.",
        PENALTY_MESSAGE_MID_LEAVE_A_MARK = "That will leave a mark.",
        PENALTY_MESSAGE_MID_WRECKING_IT = "You're wrecking it!",
        PENALTY_MESSAGE_MID_COST_YOU = "That's gonna cost you.";

    /// <summary>The placeholders are the start, the middle and the amount.</summary>
    public const string PENALTY_MESSAGE_FORMAT = "{0}\n{1}<sprite=15>\n<color=red>-${2}</color>";

    // ---- formats ----

    public const string
        SOMETHING_OUT_OF_SOMETHING_FORMAT = "{0}/{1}",
        TEXT_NEXT_TO_TEXT_FORMAT = "{0}{1}",
        TIMES_SOMETHING_FORMAT = "x{0}",
        ERROR_CODE_FORMAT = "D2",
        TASK_UNIQUE_ID_FORMAT = "{0}_{1}",
        TASK_UNIQUE_ID_TIME_FORMAT = "yyyyMMddHHmmss",
        APP_VERSION_FORMAT = "V{0}";

    // ---- names of scenes and of the city's objects ----

    public const string GARAGE_SCENE_NAME = "Garage";

    /// <summary>The road's name is appended.</summary>
    public const string TILE_ROAD_NAME_OBJECT_NAME = "RoadName ";

    /// <summary>
    /// Some names begin with another one: a prefix test for "Junction" also matches "JunctionMesh",
    /// and one for "Grass" also matches "Grass (Within Bounds)". Telling them apart takes a
    /// comparison of the whole name.
    /// </summary>
    public const string
        TILE_FARMLAND_OBJECT_NAME = "Farmland",
        TILE_JUNCTION_OBJECT_NAME = "Junction",
        TILE_JUNCTION_MESH_OBJECT_NAME = "JunctionMesh",
        TILE_GRASS_OBJECT_NAME = "Grass",
        TILE_FOREST_OBJECT_NAME = "Forest",
        TILE_GARDEN_OBJECT_NAME = "Garden",
        TILE_RIVER_OBJECT_NAME = "River",
        TILE_LAKE_OBJECT_NAME = "Lake",
        TILE_GROUND_OBJECT_NAME = "Ground",
        TILE_BRIDGE_OBJECT_NAME = "Bridge",
        TILE_ROUTE_BOUNDARY_OBJECT_NAME = "RouteBoundary",
        TILE_INDUSTRIAL_LANDUSE_OBJECT_NAME = "IndustrialLanduse",
        TILE_RESIDENTIAL_LANDUSE_OBJECT_NAME = "ResidentialLanduse",
        TILE_MINIMAP_WATER_OBJECT_NAME = "MinimapWater",
        TILE_MINIMAP_LANDCOVER_OBJECT_NAME = "MinimapLandcover";

    /// <summary>
    /// Each is the plain name of the same kind of area with " (Within Bounds)" after it. They are
    /// written out separately, so renaming one doesn't change its counterpart.
    /// </summary>
    public const string
        TILE_FARMLAND_WITHINBOUNDS_OBJECT_NAME = "Farmland (Within Bounds)", TILE_GRASS_WITHINBOUNDS_OBJECT_NAME = "Grass (Within Bounds)",
        TILE_FOREST_WITHINBOUNDS_OBJECT_NAME = "Forest (Within Bounds)", TILE_GARDEN_WITHINBOUNDS_OBJECT_NAME = "Garden (Within Bounds)",
        TILE_RIVER_WITHINBOUNDS_OBJECT_NAME = "River (Within Bounds)", TILE_LAKE_WITHINBOUNDS_OBJECT_NAME = "Lake (Within Bounds)";

    // ---- names in the map's data ----

    public const string MAPPING_OUTER_RING = "Outer Ring", MAPPING_MOTORWAY = "motorway", MAPPING_LINE = "Line";

    // ---- stack traces on one line ----

    public const string
        STACKTRACE_TRUNCATED = " ...[truncated]",
        STACKTRACE_LINE_CHANGE_1 = "\r\n",
        STACKTRACE_LINE_CHANGE_2 = "\n",
        STACKTRACE_LINE_CHANGE_3 = "\r",
        STACKTRACE_TAB = "\t",
        STACKTRACE_LEGAL_SEPERATOR = " | ",
        SPACE = " ",
        DOUBLE_SPACE = "  ";

    public static string PlatformAsString() => GOOGLE_PLAY_PLATFORM_IDENTIFIER;

    /// <summary>Puts a stack trace on one line, and cuts it off at the maximum length.</summary>
    public static string SanitizeStackTrace(string? text, int maximumLength)
    {
        // Null and empty both give an empty text, whatever the maximum is.
        if (string.IsNullOrEmpty(text))
            return "";
        // The two-character break has to go first. Otherwise its halves would be replaced one by
        // one, and "a\r\nb" would get two separators instead of becoming "a | b".
        text = text.Replace(STACKTRACE_LINE_CHANGE_1, STACKTRACE_LEGAL_SEPERATOR)
            .Replace(STACKTRACE_LINE_CHANGE_2, STACKTRACE_LEGAL_SEPERATOR)
            .Replace(STACKTRACE_LINE_CHANGE_3, STACKTRACE_LEGAL_SEPERATOR)
            .Replace(STACKTRACE_TAB, SPACE);
        // One pass only halves a run of spaces, so it repeats until no pair is left: four spaces
        // become two, then one. This also shortens the indentation that follows a separator.
        while (text.Contains(DOUBLE_SPACE))
            text = text.Replace(DOUBLE_SPACE, SPACE);
        if (text.Length <= maximumLength)
            return text;
        // The marker counts towards the maximum. It has 15 characters, so a maximum of 100 keeps
        // 85 characters of the text. With a maximum of 15 or less there is no room for text beside
        // the marker, and the text is cut without one. The maximum must not be negative, since the
        // range would throw.
        return maximumLength > STACKTRACE_TRUNCATED.Length
            ? string.Concat(text.AsSpan(0, maximumLength - STACKTRACE_TRUNCATED.Length), STACKTRACE_TRUNCATED)
            : text[..maximumLength];
    }
}
