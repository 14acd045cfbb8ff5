namespace Streethaul.VectorTiles;

/// <summary>
/// A layer of a tile. Its features have no objects of their own but share four arrays. So a loop over them creates no garbage, and reads
/// memory in order.
/// </summary>
public sealed class TileLayer
{
    internal readonly record struct Record(
        ulong Id,
        GeometryType Type,
        int FirstTag,
        int TagCount,
        int FirstPart,
        int PartCount,
        int FirstPoint);

    internal Record[] Records { get; init; } = [];
    internal int[] Tags { get; init; } = [];
    internal int[] PartEnds { get; init; } = [];
    internal TilePoint[] Points { get; init; } = [];

    public required string Name { get; init; }

    /// <summary>The length of the tile's side in tile units.</summary>
    public required uint Extent { get; init; }
    public required string[] Keys { get; init; }
    public required TileValue[] Values { get; init; }

    public int FeatureCount => Records.Length;
    public TileFeature this[int feature] => new(this, feature);
    public Enumerator GetEnumerator() => new(this);

    public struct Enumerator(TileLayer layer)
    {
        int index = -1;
        public bool MoveNext() => ++index < layer.FeatureCount;
        public readonly TileFeature Current => new(layer, index);
    }
}
