/*
 * Cuts a text into tokens, one for each call of GetToken. It skips blanks and comments, chooses
 * the type by the first character, and lets a helper read as far as the token goes. The helpers
 * move the caller's tokenizer, a struct passed by ref, so the next call starts right after the
 * token. Numbers stay text here, and DataTextReader converts them.
 */
using System.Text;

namespace Streethaul.Shell;

/// <summary>Divides a data text into tokens. Spaces, line breaks and comments after two slashes are skipped.</summary>
static class TokenReader
{
    public static TS_Token GetToken(ref TS_Tokenizer text)
    {
        SkipBlanks(ref text);
        // The position stays at the end, so further calls give EOS again. DataTextReader relies on
        // this to end several open objects one after another.
        if (!text.Valid)
            return new(TS_TokenType.EOS, "");
        var c = text.Current;
        // Signs are tested before numbers, so a number can't start with a dot: .5 gives a Dot and
        // the Int 5. In 0.5 the dot is read as part of the number.
        if (SignOf(c) is { } sign)
        {
            text++;
            return new(sign, c.ToString());
        }
        if (c == '"')
            return new(TS_TokenType.String, ParseString(ref text));
        if (char.IsLetter(c))
        {
            var word = ParseIdentifier(ref text);
            return new(word is "true" or "false" ? TS_TokenType.Bool : TS_TokenType.Identifier, word);
        }
        if (char.IsNumber(c) || c == '-')
        {
            var number = ParseNumber(ref text, out var type);
            return new(type, number);
        }
        // Without this step the next call would meet the same character again, and the reading
        // loops would not end.
        text++;
        return new(TS_TokenType.Unknown, text.Content);
    }

    static TS_TokenType? SignOf(char c) => c switch
    {
        '+' => TS_TokenType.Plus,
        ',' => TS_TokenType.Comma,
        '.' => TS_TokenType.Dot,
        ';' => TS_TokenType.Semicolin,
        '=' => TS_TokenType.Equals,
        '<' => TS_TokenType.LAngleBracket,
        '>' => TS_TokenType.RAngleBracket,
        '[' => TS_TokenType.LBracket,
        ']' => TS_TokenType.RBracket,
        '{' => TS_TokenType.LBrace,
        '}' => TS_TokenType.RBrace,
        _ => null,
    };

    static void SkipBlanks(ref TS_Tokenizer text)
    {
        // Blanks, line breaks and comments can follow each other in any order, hence the loop. A
        // single slash is left for GetToken.
        while (text.Valid)
        {
            if (IsWhitespace(text.Current))
                text++;
            else if (IsEOL(text.Current) || text.Current == '/' && text[1] == '/')
                SkipToNextLine(ref text);
            else
                return;
        }
    }

    /// <summary>Skips the rest of the line. Two different break characters in a row, such as "\r\n", are one line break.</summary>
    public static bool SkipToNextLine(ref TS_Tokenizer text)
    {
        while (text.Valid && !IsEOL(text.Current))
            text++;
        if (!text.Valid)
            return false;
        // At the last character text[1] gives '\0', so the step is 1. For "\n\n" it is also 1, and
        // the second break is left for the next call.
        text += IsEOL(text[1]) && text[1] != text.Current ? 2 : 1;
        return true;
    }

    public static bool IsEOL(char c) => c is '\r' or '\n';
    public static bool IsWhitespace(char c) => c is ' ' or '\t';

    /// <summary>Reads the text between two quotes. If the second quote is missing, everything up to the end belongs to it.</summary>
    public static string ParseString(ref TS_Tokenizer text)
    {
        // The tokenizer is a struct, so start is a copy that stays just after the first quote
        // while text moves on. There are no escapes: a backslash is plain content, and the next
        // quote ends the text.
        var start = ++text;
        while (text.Valid && text.Current != '"')
            text++;
        var content = text.Content[start.CurrentIndex..text.CurrentIndex];
        if (text.Valid)
            text++;
        return content;
    }

    public static string ParseIdentifier(ref TS_Tokenizer text)
    {
        // A dot ends the name, so eTruckPaint.Red becomes three tokens, which NameSum joins again.
        var start = text.CurrentIndex;
        while (text.Valid && (char.IsLetter(text.Current) || char.IsNumber(text.Current) || text.Current == '_'))
            text++;
        return text.Content[start..text.CurrentIndex];
    }

    public static string ParseNumber(ref TS_Tokenizer text, out TS_TokenType type)
    {
        var number = new StringBuilder();
        type = TS_TokenType.Int;
        // A misplaced minus or second dot is only logged and still becomes part of the number, so
        // the loop gets past it.
        for (; text.Valid && (char.IsNumber(text.Current) || text.Current is '-' or '.'); text++)
        {
            if (text.Current == '-' && number.Length > 0)
                Log.Error("Misplaced minus sign");
            if (text.Current == '.')
            {
                if (type == TS_TokenType.Float)
                    Log.Error("Invalid numeric value");
                type = TS_TokenType.Float;
            }
            number.Append(text.Current);
        }
        if (type != TS_TokenType.Float || text.Current != 'f')
            return number.ToString();
        text++;
        return number.Append('f').ToString();
    }
}
