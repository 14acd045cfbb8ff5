/*
 * Turns a hand-written text into values by recursive descent. ReadObjects looks for opening
 * braces, and ParseObject and ParseElements then ask TokenReader for one token after another.
 * TryValue converts literals and calls the same parsers again for nested objects, arrays and
 * lists. They share one tokenizer by ref, so each goes on where the last one stopped; with a copy,
 * the same text would be read twice. Dotted names are looked up in DataNames, so its tables must
 * be filled before the parsing.
 */
using System.Globalization;

namespace Streethaul.Shell;

/// <summary>
/// Reads data that was written by hand: objects with members like "speed = 90;", arrays in [ ] and lists in &lt; &gt;.
/// If the text ends too early, all open objects, arrays and lists end there.
/// </summary>
static class DataTextReader
{
    /// <summary>
    /// Runs only as the caller takes the results, so an exception from a later object comes after
    /// the earlier ones were returned. Tokens outside the outermost braces are skipped.
    /// </summary>
    public static IEnumerable<TS_SerializedValue> ReadObjects(string data)
    {
        var text = new TS_Tokenizer(data);
        for (var token = TokenReader.GetToken(ref text); token.Type != TS_TokenType.EOS; token = TokenReader.GetToken(ref text))
            if (token.Type == TS_TokenType.LBrace)
            {
                ParseObject(out var map, ref text);
                yield return map;
            }
    }

    // ---- objects ----

    public static void ParseObject(out TS_SerializedObject map, ref TS_Tokenizer text)
    {
        map = new TS_SerializedObject();
        // The opening brace has been read already. In "speed = 90;" the first name becomes the
        // key, and 90 is stored under it at once. In "paint = eTruckPaint.Red;" the key must last
        // until the semicolon, because a sum of enum numbers is stored only there.
        string? key = null;
        var names = new NameSum();
        for (var token = TokenReader.GetToken(ref text); !EndsObject(token); token = TokenReader.GetToken(ref text))
        {
            if (TryValue(token, ref text, out var value))
            {
                TinySerializer.Assert(key is not null);
                map[key!] = value;
                key = null;
                continue;
            }
            switch (token.Type)
            {
                case TS_TokenType.Identifier when key is null:
                    key = names.Last = token.Content;
                    break;
                // Take is called in this test for its effects too: it remembers the name and adds
                // enum numbers even if it returns null and the case isn't chosen. The case above
                // must come first, so that the key itself isn't looked up.
                case TS_TokenType.Identifier when names.Take(token.Content) is { } constant:
                    map[key!] = constant;
                    break;
                case TS_TokenType.Dot:
                    names.SawDot = true;
                    break;
                case TS_TokenType.Equals:
                    TinySerializer.Assert(key is not null);
                    break;
                case TS_TokenType.Semicolin:
                    if (names.Close() is { } sum)
                        map[key!] = sum;
                    key = null;
                    break;
                case TS_TokenType.Unknown:
                    TinySerializer.Error("Unknown token: " + token.Content);
                    break;
            }
        }
    }

    /// <summary>
    /// The closing brace of an inner object is read by TryValue together with that object, so a
    /// brace seen here is the object's own.
    /// </summary>
    static bool EndsObject(TS_Token token) => token.Type is TS_TokenType.RBrace or TS_TokenType.EOS;

    // ---- arrays and lists ----

    public static void ParseArray(out TS_SerializedValue[] array, ref TS_Tokenizer text) =>
        array = [.. ParseElements(TS_TokenType.RBracket, ref text)];

    public static void ParseList(out List<TS_SerializedValue> list, ref TS_Tokenizer text) =>
        list = ParseElements(TS_TokenType.RAngleBracket, ref text);

    /// <summary>
    /// The opening bracket has been read already. If A.X is 1 and A.Y is 4, then [7, A.X + A.Y]
    /// gives 7 and 5. The comma after 7 adds nothing, because Close returns null when no number was
    /// summed.
    /// </summary>
    static List<TS_SerializedValue> ParseElements(TS_TokenType end, ref TS_Tokenizer text)
    {
        var elements = new List<TS_SerializedValue>();
        var names = new NameSum();
        TS_Token token;
        // The end token must go through the body too, because it closes a last sum that has no
        // comma after it.
        do
        {
            token = TokenReader.GetToken(ref text);
            if (TryValue(token, ref text, out var value))
                elements.Add(value);
            else if (token.Type == TS_TokenType.Identifier && names.Take(token.Content) is { } constant)
                elements.Add(constant);
            else if (token.Type == TS_TokenType.Dot)
                names.SawDot = true;
            else if ((token.Type is TS_TokenType.Comma or TS_TokenType.EOS || token.Type == end) && names.Close() is { } sum)
                elements.Add(sum);
        }
        while (token.Type != end && token.Type != TS_TokenType.EOS);
        return elements;
    }

    // ---- values ----

    static bool TryValue(TS_Token token, ref TS_Tokenizer text, out TS_SerializedValue value)
    {
        value = default;
        switch (token.Type)
        {
            // A number beyond the range of int causes an OverflowException; it doesn't become a
            // float.
            case TS_TokenType.Int:
                value = int.Parse(token.Content, CultureInfo.CurrentCulture);
                return true;
            case TS_TokenType.Float:
                value = float.Parse(token.Content, CultureInfo.CurrentCulture);
                return true;
            case TS_TokenType.Bool:
                value = token.Content == "true";
                return true;
            case TS_TokenType.String:
                value = token.Content;
                return true;
            case TS_TokenType.LBrace:
                ParseObject(out var map, ref text);
                value = map;
                return true;
            case TS_TokenType.LBracket:
                ParseArray(out var array, ref text);
                value = array;
                return true;
            case TS_TokenType.LAngleBracket:
                ParseList(out var list, ref text);
                value = list;
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Evaluates names such as "eTruckPaint.Red", which stand for a number or a text (see <see cref="DataNames"/>). Numbers that are joined
    /// by + are added up.
    /// </summary>
    struct NameSum
    {
        public string? Last;
        public bool SawDot;
        /// <summary>
        /// Null means that no enum number was found. That differs from a sum of 0, which is stored
        /// like other sums.
        /// </summary>
        int? sum;

        /// <summary>
        /// Returns a text only if the name completes a dotted constant. An enum number goes into
        /// the sum instead, and the result is null.
        /// </summary>
        public string? Take(string name)
        {
            string? constant = null;
            if (SawDot)
            {
                TinySerializer.Assert(Last is not null);
                var withoutDot = Last + name;
                if (DataNames.EnumValues.TryGetValue(withoutDot, out var number))
                    sum = (sum ?? 0) + number;
                else if (!DataNames.ConstantValues.TryGetValue(withoutDot, out constant))
                    TinySerializer.Error("Parse error: Expected enum or constant. Got an unknown: " + withoutDot);
            }
            // This name may be the left part of the next dotted one, so it is kept even if nothing
            // was looked up.
            Last = name;
            SawDot = false;
            return constant;
        }

        /// <summary>
        /// Empties the sum as well, or the next member or element would start with the old number.
        /// </summary>
        public int? Close()
        {
            var closed = sum;
            sum = null;
            return closed;
        }
    }
}
