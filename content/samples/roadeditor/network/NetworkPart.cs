using System.Text.Json;
using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// Saves one kind of content of a network, such as its pieces or its walkways. It stores nothing itself: it writes what it finds in the
/// scene, and creates what it reads there. It refers to other parts by the names that <see cref="EditedNetwork"/> describes.
/// </summary>
abstract class NetworkPart
{
    /// <summary>Key of this part in saved networks. It must not change.</summary>
    public abstract string Key { get; }

    /// <summary>Whether this part refers to nodes or paths of pieces. If so, it is read again whenever these are created again.</summary>
    public virtual bool RefersToPieces => true;

    /// <summary>
    /// Whether reading this part changes the pieces to which it refers. If so, they are created again whenever the part is read again.
    /// </summary>
    public virtual bool ChangesPieces => RefersToPieces;

    /// <summary>
    /// Whether tools leave this part in the scene as it will be when it is read. If not, it is read again after each change of it.
    /// </summary>
    public virtual bool IsEditedInPlace => !RefersToPieces;

    /// <summary>Whether reading this text changes all pieces, even those to which it doesn't refer.</summary>
    internal virtual bool ChangesAllPieces(JsonNode? text) => false;

    internal abstract JsonNode? Write(EditedNetwork network);

    /// <exception cref="FormatException">The text isn't valid for this part.</exception>
    internal abstract void Read(JsonNode text, EditedNetwork network);

    /// <summary>Finds mistakes that prevent driving, apart from those in the roads themselves.</summary>
    public virtual IEnumerable<TownMistake> FindMistakes(EditedNetwork network) => [];

    /// <summary>Called before driving, when the roads are joined and baked, but cars and people don't exist yet.</summary>
    public virtual void Finish(Town town, EditedNetwork network) { }
}

/// <typeparam name="T">Type of the record. It may contain numbers, strings, vectors, and records and lists of these.</typeparam>
abstract class NetworkPart<T> : NetworkPart where T : class
{
    /// <summary>Returns null if there is nothing to save.</summary>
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
