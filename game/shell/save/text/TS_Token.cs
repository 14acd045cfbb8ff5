namespace Streethaul.Shell;

public enum TS_TokenType
{
    Unknown, LBracket, RBracket, LBrace, RBrace, LAngleBracket, RAngleBracket,
    Comma, Equals, Float, Int, Bool, String, Identifier, Dot, Semicolin, Plus,

    /// <summary>The end of the text.</summary>
    EOS,
}

/// <summary>The smallest piece of a data text.</summary>
public readonly record struct TS_Token(TS_TokenType Type, string Content)
{
    public override string ToString() => $"{Content} ({Type})";
}

/// <summary>A position in a data text.</summary>
public struct TS_Tokenizer(string content)
{
    public readonly string Content = content;
    public int CurrentIndex;

    public readonly bool Valid => CurrentIndex < Content.Length;
    public readonly char Current => this[0];

    /// <summary>Returns '\0' beyond the end of the text.</summary>
    public readonly char this[int offset] => CurrentIndex + offset < Content.Length ? Content[CurrentIndex + offset] : '\0';

    public static TS_Tokenizer operator ++(TS_Tokenizer t) => t + 1;
    public static TS_Tokenizer operator +(TS_Tokenizer t, int count) => t with { CurrentIndex = t.CurrentIndex + count };

    public override readonly string ToString() => Content[Math.Min(CurrentIndex, Content.Length)..];
}
