/*
 * Gathers fixed texts, shader names and default values under one class, so that their users share
 * one spelling. The constants are copied into the assemblies that use them when those are built,
 * so a changed value needs a rebuild of them too. Only the two links are looked up at run time,
 * through the current host.
 */
namespace Streethaul.Shell;

/// <summary>Texts and values that several screens and systems share.</summary>
public static class Game_Static
{
    /// <summary>
    /// In degrees; the point lies in Copenhagen.
    /// </summary>
    public const double DefaultStartingLatitude = 55.68095916525601, DefaultStartingLongitude = 12.593912441183786;
    /// <summary>
    /// Equals 12 hours: 12 * 3600 = 43200.
    /// </summary>
    public const float LocationChangeCooldownSeconds = 43200;

    public static readonly string[] LoadingHints =
    [
        "Follow the GPS arrow to reach the pickup point before the timer runs out.",
        "A loaded trailer makes your truck heavier.\n Brake earlier than you think.",
        "Take corners slowly when towing,\n the trailer swings wider than the truck.",
        "Collisions are counted at the end of every mission.\n Drive carefully!",
        "Completing missions levels up your company.",
        "Keep your truck shiny: power wash it in the garage.",
        "Repaint your truck in the garage to make it your own.",
        "Unlock new locations to find new jobs.",
        "Running slow?\n Lower the quality setting in the settings menu.",
        "Got an idea for the game?\n Tell us in the players' chat group.",
    ];

    public const string START_NEW_CAREER = "Let's drive";
    public const string NEW_MISSIONS_GENERATING = "New missions generating...";
    public const string TEST_MISSION = "test mission";
    /// <summary>
    /// string.Format replaces {0}. The tags are rich-text markup, so a label that doesn't interpret
    /// them would show them as plain characters.
    /// </summary>
    public const string GRAPHICS_SET_TO_FORMAT = "Graphics set to {0}. Change in <color=#B4DEA6><u>Settings</u></color>.";
    public const string BREAK_LINE_TAB = " \n\t ";
    /// <summary>
    /// The space at the end is part of the text and separates it from the number that follows.
    /// </summary>
    public const string NEXT_LEVEL_AT = "Next level at XP ";
    public const string HIGHEST_LEVEL = "You have reached the highest level";
    public const string POWERWASH_UNLOCKED_DETAILS = "Keep your truck spotless! Clean all dirt with this pressure washer.";
    public const string PAINT_UNLOCKED_DETAILS = "A brand-new paint job for your truck.";
    public const string LOCATION_UNLOCKED_DETAILS = "You can now run missions in {0}!";
    public const string CLEAN_TO_FINISH_TUTORIAL_MESSAGE = "<color=#B4DEA6>Clean 80% to finish!</color> Drag to look around.";
    public const string SPOTLESS_PAINT_TUTORIAL_MESSAGE = "<color=#B4DEA6>Spotless!</color> Now paint it.";
    /// <summary>
    /// The placeholder takes a percentage, not a ratio: 46 gives "46% / 80%", so 0.46 must be
    /// multiplied by 100 first. The 80 is plain text here, in the next string and in the tutorial
    /// message, so a different goal has to be edited in all three.
    /// </summary>
    public const string POWERWASH_RATIO_DISPLAY = "{0}% / 80%";
    public const string POWERWASH_RATIO_DISPLAY_REACHED = "<color=#B4DEA6>{0}%</color> / 80%";

    /// <summary>
    /// These names must match the shader's own names letter by letter. The compiler can't check
    /// them, so a typing error shows only at run time.
    /// </summary>
    public const string SHADER_PROPERTY_WEAR = "_Wear";
    public const string SHADER_PROPERTY_WEARMASKBLEND = "_WearMaskBlend";
    public const string SHADER_PROPERTY_COLOR = "_Color";
    public const string SHADER_PROPERTY_METALLIC = "_Metallic";
    public const string SHADER_PROPERTY_SMOOTHNESS = "_Smoothness";
    /// <summary>
    /// Keywords switch parts of a shader on or off, whereas the properties above hold values.
    /// </summary>
    public const string SHADER_KEYWORD_GRADING = "_GRADING_SWITCH";
    public const string SHADER_KEYWORD_VIGNETTE = "_VIGNETTE_SWITCH";
    public const string SHADER_KEYWORD_OUTLINE = "_OUTLINE_SWITCH";
    public const string SHADER_KEYWORD_CHROMATIC_ABBERATION = "_CHROMABB_SWITCH";
    public const string SHADER_KEYWORD_SPEED_STREAK = "_STREAKS_SWITCH";
    public const string QUALITY_RENDERFEATURE_NAME = "FullScreenPass";
    public const string GROUND_LAYER_NAME = "Ground";

    /// <summary>Web addresses from the machine's settings. If an address is empty, its button is hidden.</summary>
    public static string ChatInviteLink => Host.Current?.Service<GameLinks>()?.ChatInvite ?? "";
    /// <summary>
    /// Looked up on each access, so the address follows the current host. Without a host or its
    /// GameLinks the result is empty, just as for an empty setting.
    /// </summary>
    public static string GoogleFormLink => Host.Current?.Service<GameLinks>()?.FeedbackForm ?? "";

    public const string TEST_MESSAGE = "Test message";
    /// <summary>
    /// Because of the leading slash, Path.Combine would drop a folder given before this path; plain
    /// concatenation keeps both.
    /// </summary>
    public const string TEST_MISSION_FILE_PATH = "/_Save/Missions/testMission.dat";
    public const string TEST_MISSION_ERROR = "Error playing test mission";
    public const string NEW_WEAR_FORMAT = "New wear is: {0}";
    public const string DETAILS = "DETAILS:";
    public const string UNLOCKED = "UNLOCKED:";
}

/// <summary>Web addresses that the screens can open. If an address is empty, its button is hidden.</summary>
public sealed record GameLinks(string ChatInvite = "", string FeedbackForm = "");
