/*
 * Answers questions about texts and returns changed copies, mostly through ordinal,
 * culture-independent comparisons. The name helpers split at underscores: those for the first part
 * look for the first underscore, those for the postfix for the last one. Names for display are
 * built in steps, where SplitPascalCase puts spaces between words with wordEnd and then raises the
 * first letter through ToUpperAt and ReplaceAt. Formatted is the only method here that writes to
 * the log.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Streethaul.Util;

// Testing, cutting and converting texts. Only methods whose names say so ignore the case.
public static partial class ZVUtils
{
    /// <summary>Matches the last letter of each word in a name, except for the last word: the x, S and p in "maxGPSStepLength".</summary>
    static readonly Regex wordEnd = new("([a-z](?=[A-Z])|[A-Z](?=[A-Z][a-z]))", RegexOptions.Compiled);

    // ---- tests ----

    public static bool IsPrefix(string? self, string? prefix) =>
        self is not null && prefix is not null && self.StartsWith(prefix, StringComparison.Ordinal);

    /// <summary>
    /// Unlike IsPrefix, which answers false for null, this throws.
    /// </summary>
    public static bool IsPostfix(string input, string postfix)
    {
        ArgumentNullException.ThrowIfNull(input);
        ArgumentNullException.ThrowIfNull(postfix);
        return input.EndsWith(postfix, StringComparison.Ordinal);
    }

    public static bool ContainsCI(string text, string value) => text.Contains(value, StringComparison.OrdinalIgnoreCase);
    public static bool Contains(string source, string toCheck, StringComparison comparison) => source.Contains(toCheck, comparison);
    public static bool IsEmpty(string? text) => string.IsNullOrEmpty(text);
    public static bool IsNullOrEmpty(string? text) => string.IsNullOrEmpty(text);
    public static string? IfEmpty(string? text, string? value) => IsEmpty(text) ? value : text;
    /// <summary>
    /// Empty entries are dropped, so "a\n\nb" counts 2 and an empty text 0. With "\r\n" line ends a
    /// blank line still holds the "\r" and is counted.
    /// </summary>
    public static int GetLineCount(string text) => text.Split('\n', StringSplitOptions.RemoveEmptyEntries).Length;
    public static char Last(string input) => input[^1];

    /// <summary>Counts from 1. Returns -1 if the character occurs less often.</summary>
    public static int IndexOfNth(string str, char c, int n)
    {
        // Starts at -1 so that the first search begins at 0. For "a_b_c" and n = 2 it goes -1, 1,
        // 3. With n = 0 the loop never runs and -1 is returned.
        var at = -1;
        for (var i = 0; i < n; i++)
        {
            at = str.IndexOf(c, at + 1);
            if (at < 0)
                return -1;
        }
        return at;
    }

    // ---- parts of names like "Wheel_Front_2" ----

    public static string GetPrefix(string value) => value.IndexOf('_') is >= 0 and var at ? value[..at] : value;
    /// <summary>
    /// Without an underscore LastIndexOf gives -1, so the range starts at 0 and the whole text is
    /// returned.
    /// </summary>
    public static string GetPostfix(string value) => value[(value.LastIndexOf('_') + 1)..];
    public static string RemoveUnderscorePostfix(string value) => value.LastIndexOf('_') is >= 0 and var at ? value[..at] : value;
    /// <summary>
    /// Gives 0 both for "Wheel_0" and for a text without a number; TryGetPostfixValue tells them
    /// apart.
    /// </summary>
    public static int GetPostfixValue(string value) => TryGetPostfixValue(value, out var result) ? result : 0;

    /// <summary>
    /// "Wheel_Front_2" gives 2. A text without an underscore is parsed whole, so "12" gives 12.
    /// </summary>
    public static bool TryGetPostfixValue(string value, out int result) =>
        int.TryParse(GetPostfix(value), CultureInfo.InvariantCulture, out result);

    // ---- changes ----

    /// <summary>"max_speed" becomes "maxSpeed".</summary>
    public static string ToTitleCase(string input)
    {
        var text = new StringBuilder(input.Length);
        // An underscore is dropped and the character after it raised, with ++i consuming both. An
        // underscore at the very end has nothing to raise and stays. Of two in a row the second is
        // kept: "a__b" becomes "a_b".
        for (var i = 0; i < input.Length; i++)
            text.Append(input[i] == '_' && i + 1 < input.Length ? char.ToUpperInvariant(input[++i]) : input[i]);
        return text.ToString();
    }

    /// <summary>
    /// Works on words, not underscores, and by the rules of the current culture. Words written
    /// wholly in capitals are left as they are.
    /// </summary>
    public static string ToProperCase(string text) => CultureInfo.CurrentCulture.TextInfo.ToTitleCase(text);
    /// <summary>
    /// "maxGPSStepLength" becomes "max GPS Step Length". The pattern knows only the letters A to Z,
    /// so there is no space before a digit.
    /// </summary>
    public static string SplitCamelCase(string input) => wordEnd.Replace(input, "$1 ");
    public static string? SplitPascalCase(string? input) => IsEmpty(input) ? input : ToUpperAt(SplitCamelCase(input!), 0);
    public static string ToUpperAt(string input, int index) => ReplaceAt(input, index, char.ToUpper(input[index]));

    public static string ReplaceAt(string input, int index, char newChar)
    {
        ArgumentNullException.ThrowIfNull(input);
        // The index must be that of an existing character; with index equal to the length, the
        // second slice would start beyond the end and throw.
        return string.Concat(input.AsSpan(0, index), [newChar], input.AsSpan(index + 1));
    }

    public static string RemoveLast(string str) => str[..^1];
    /// <summary>
    /// Cuts off everything from the last match to the end, so the text must contain it: an index of
    /// -1 makes the range throw. RemoveExtension needs a dot for the same reason.
    /// </summary>
    public static string RemoveLastOccurance(string s, string what) => s[..s.LastIndexOf(what, StringComparison.Ordinal)];
    public static string RemoveExtension(string s) => s[..s.LastIndexOf('.')];

    /// <summary>Returns the part of a path that begins with the folder "Assets".</summary>
    public static string RelativeToAssets(string it) => it.IndexOf("Assets", StringComparison.Ordinal) is >= 0 and var at ? it[at..] : it;

    public static string NormalizePath(string input, char from = '\\', char to = '/') => input.Replace(from, to);
    /// <summary>
    /// Enum.Parse respects the case, also accepts numbers as text, and throws if the name is
    /// unknown.
    /// </summary>
    public static T ToEnum<T>(string str) where T : struct, Enum => Enum.Parse<T>(str);
    public static T ParseEnum<T>(string value) where T : struct, Enum => Enum.Parse<T>(value);
    public static object ToEnum(string str, Type type) => Enum.Parse(type, str);
    public static object ParseEnum(string value, Type type) => Enum.Parse(type, value);

    /// <summary>If the placeholders don't fit the arguments, the text is returned unchanged.</summary>
    public static string Formatted(string input, params object?[] arguments)
    {
        // Without arguments the text skips string.Format, so braces in it stay as they are.
        if (arguments.Length == 0)
            return input;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, input, arguments);
        }
        catch (FormatException)
        {
            Log.Error("[LOCALIZATION FORMATTING ERROR] Input:" + input);
            return input;
        }
    }

    // ---- joining ----

    public static string JoinString(IEnumerable<string> sequence, string separator) => string.Join(separator, sequence);

    public static string JoinString(string[] sequence, string separator, int start, int count) =>
        string.Join(separator, sequence, start, count);
}
