namespace Streethaul.Engine;

/// <summary>One request to a web server. The headers are sent in this order; only POST and PUT have a body.</summary>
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
