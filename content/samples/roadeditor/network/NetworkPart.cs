using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// One kind of thing that a network's record keeps, such as its pieces or its walkways. It holds nothing itself: what it writes it
/// finds in the scene, and what it reads it makes there. Things of other parts are named as in <see cref="EditedNetwork"/>.
/// </summary>
abstract class NetworkPart
{
    /// <summary>Under which the record keeps it. It must stay.</summary>
    public abstract string Key { get; }

    /// <summary>Its things name nodes or paths of pieces, and have to find the new ones whenever these are made anew.</summary>
    public virtual bool RefersToPieces => true;

    internal abstract JsonNode? Write(EditedNetwork network);

    /// <exception cref="FormatException">The text is no record of this part.</exception>
    internal abstract void Read(JsonNode text, EditedNetwork network);

    /// <summary>Why one can't drive yet, apart from the roads themselves.</summary>
    public virtual IEnumerable<TownMistake> FindMistakes(EditedNetwork network) => [];

    /// <summary>When one drives: the roads are joined and baked, and cars and people are about to come.</summary>
    public virtual void Finish(Town town, EditedNetwork network) { }
}

/// <typeparam name="T">As it stands in the record: numbers, texts, vectors, and records and lists of these.</typeparam>
abstract class NetworkPart<T> : NetworkPart where T : class
{
    /// <summary>Null if there is nothing to keep.</summary>
    protected abstract T? WriteRecord(EditedNetwork network);
    protected abstract void ReadRecord(T record, EditedNetwork network);

    internal sealed override JsonNode? Write(EditedNetwork network) =>
        JsonSerializer.SerializeToNode(WriteRecord(network), RecordJson.Options);

    internal sealed override void Read(JsonNode text, EditedNetwork network)
    {
        try
        {
            var record = text.Deserialize<T>(RecordJson.Options) ?? throw new FormatException($"'{Key}' is empty");
            WholeRecords.Check(record, Key);
            ReadRecord(record, network);
        }
        catch (JsonException e)
        {
            throw new FormatException($"'{Key}': {e.Message}", e);
        }
    }
}
