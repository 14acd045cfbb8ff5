namespace Streethaul.Util;

/// <summary>Texts and formats that several parts of the game share.</summary>
public static class StringHelper
{
    public const string
        APPLE_STORE_PLATFORM_IDENTIFIER = "APPLE_APP_STORE", GOOGLE_PLAY_PLATFORM_IDENTIFIER = "GOOGLE_PLAY",
        STEAM_PLATFORM_IDENTIFIER = "STEAM", IN_EDITOR_PLATFORM_IDENTIFIER = "EDITOR_TEST";

    // ---- what the driver says after a collision: a start, a middle, and what it costs ----

    public const string
        PENALTY_MESSAGE_START_WATCH_IT = "WATCH IT!", PENALTY_MESSAGE_START_DAMN = "DAMN!", PENALTY_MESSAGE_START_SERIOUSLY = "SERIOUSLY?!",
        PENALTY_MESSAGE_START_WATCH_OUT = "WATCH OUT!", PENALTY_MESSAGE_START_MY_TRUCK = "MY TRUCK!", PENALTY_MESSAGE_START_CAREFUL = "CAREFUL!",
        PENALTY_MESSAGE_MID_SCRATCHED_PAINT = "You scratched the paint.", PENALTY_MESSAGE_MID_LEAVE_A_MARK = "That will leave a mark.",
        PENALTY_MESSAGE_MID_WRECKING_IT = "You're wrecking it!", PENALTY_MESSAGE_MID_COST_YOU = "That's gonna cost you.";

    /// <summary>Start, middle and amount.</summary>
    public const string PENALTY_MESSAGE_FORMAT = "{0}\n{1}<sprite=15>\n<color=red>-${2}</color>";

    // ---- formats ----

    public const string
        SOMETHING_OUT_OF_SOMETHING_FORMAT = "{0}/{1}", TEXT_NEXT_TO_TEXT_FORMAT = "{0}{1}", TIMES_SOMETHING_FORMAT = "x{0}",
        ERROR_CODE_FORMAT = "D2", TASK_UNIQUE_ID_FORMAT = "{0}_{1}", TASK_UNIQUE_ID_TIME_FORMAT = "yyyyMMddHHmmss", APP_VERSION_FORMAT = "V{0}";

    const string STACKTRACE_TRUNCATED = " ...[truncated]", STACKTRACE_LEGAL_SEPERATOR = " | ", SPACE = " ", DOUBLE_SPACE = "  ";

    public static string PlatformAsString() => GOOGLE_PLAY_PLATFORM_IDENTIFIER;

    /// <summary>On one line, and no longer than that.</summary>
    public static string SanitizeStackTrace(string? text, int maximumLength)
    {
        if (string.IsNullOrEmpty(text)) return "";
        text = text.Replace("\r\n", STACKTRACE_LEGAL_SEPERATOR).Replace("\n", STACKTRACE_LEGAL_SEPERATOR)
            .Replace("\r", STACKTRACE_LEGAL_SEPERATOR).Replace("\t", SPACE);
        while (text.Contains(DOUBLE_SPACE)) text = text.Replace(DOUBLE_SPACE, SPACE);
        if (text.Length <= maximumLength) return text;
        return maximumLength > STACKTRACE_TRUNCATED.Length
            ? string.Concat(text.AsSpan(0, maximumLength - STACKTRACE_TRUNCATED.Length), STACKTRACE_TRUNCATED)
            : text[..maximumLength];
    }
}
