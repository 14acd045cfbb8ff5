namespace Streethaul.Engine;

/// <summary>What is asked of a web server: headers in the order in which they are sent, and a body for POST and PUT.</summary>
public sealed record WebQuestion(string Method, Uri Address, IReadOnlyList<KeyValuePair<string, string>> Headers, byte[]? Body);

public sealed record WebAnswer(int Status, IReadOnlyList<KeyValuePair<string, string>> Headers, byte[] Body)
{
    public string? Header(string name)
    {
        foreach (var (key, value) in Headers)
            if (key.Equals(name, StringComparison.OrdinalIgnoreCase))
                return value;
        return null;
    }
}
