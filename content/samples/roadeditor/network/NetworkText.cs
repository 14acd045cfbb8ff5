using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// Writes all that a person has authored as one text, and makes it anew from there.
/// The same text keeps the network, takes steps back and lets one drive.
/// </summary>
static class NetworkText
{
    public static JsonObject Write(EditedNetwork network, IEnumerable<NetworkPart> parts)
    {
        var text = new JsonObject();
        foreach (var part in parts)
        {
            if (part.Write(network) is { } written)
                text[part.Key] = written;
        }
        return text;
    }

    /// <summary>Puts what the text says in the place of all that is there.</summary>
    /// <returns>The names of things that other things of the text refer to, but that aren't there.</returns>
    /// <exception cref="FormatException">The text is no record of a network. What is there then is incomplete.</exception>
    public static string[] Read(string text, EditedNetwork network, IReadOnlyCollection<NetworkPart> parts)
    {
        var record = Parse(text);
        CheckParts(record, parts);
        network.Clear();
        Read(record, network, parts.Where(static part => !part.RefersToPieces));
        network.Join();
        Read(record, network, parts.Where(static part => part.RefersToPieces));
        return network.TakeMissing();
    }

    /// <summary>Whatever isn't understood would be lost with the next change.</summary>
    static void CheckParts(JsonObject record, IReadOnlyCollection<NetworkPart> parts)
    {
        if (record.Select(static part => part.Key).Except(parts.Select(static part => part.Key)).FirstOrDefault() is { } unknown)
            throw new FormatException($"nobody knows what '{unknown}' is");
        if (record[PiecesPart.Name] is null)
            throw new FormatException($"there are no '{PiecesPart.Name}'");
    }

    public static void Read(JsonObject record, EditedNetwork network, IEnumerable<NetworkPart> parts)
    {
        foreach (var part in parts)
        {
            if (record[part.Key] is { } written)
                part.Read(written, network);
        }
    }

    public static JsonObject Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject ?? throw new FormatException("it holds no record");
        }
        catch (JsonException e)
        {
            throw new FormatException(e.Message, e);
        }
    }
}
