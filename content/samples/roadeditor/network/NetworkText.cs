using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>Converts the whole network to a text and back. This text is used for saving, for undoing steps, and for driving.</summary>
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

    /// <summary>Replaces the network by the one in the text.</summary>
    /// <returns>The missing things to which the text refers: their names, or what the user loses without them.</returns>
    /// <exception cref="FormatException">The text isn't a valid network. The network is incomplete then.</exception>
    public static string[] Read(string text, EditedNetwork network, IReadOnlyCollection<NetworkPart> parts) =>
        Read(Parse(text), network, parts, before: null);

    /// <param name="before">
    /// Describes the network as it is now. Pieces that are the same in both records are kept. Null creates all pieces again.
    /// </param>
    public static string[] Read(JsonObject record, EditedNetwork network, IReadOnlyCollection<NetworkPart> parts, JsonObject? before)
    {
        CheckParts(record, parts);
        network.Clear(before is null ? [] : KeptPieces.Find(network, before, record, parts));
        Read(record, network, parts.Where(static part => !part.RefersToPieces));
        network.Join();
        Read(record, network, parts.Where(static part => part.RefersToPieces));
        return network.TakeMissing();
    }

    /// <summary>Refuses unknown content, because it would be lost when the network is saved again.</summary>
    static void CheckParts(JsonObject record, IReadOnlyCollection<NetworkPart> parts)
    {
        if (record.Select(static part => part.Key).Except(parts.Select(static part => part.Key)).FirstOrDefault() is { } unknown)
            throw new FormatException($"'{unknown}' is unknown");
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
