using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// One map tile in memory, with its features by slot. Every method that reads or writes a slot locks the tile object, so one processing
/// step may read features while another one adds its results.
/// </summary>
public sealed class Tile : IDisposable
{
    const float HalfSize = MappingConstants.HalfTileSize;

    readonly Lazy<Vector3> sceneTileCenter;

    /// <summary>Tells which features lie near each other. It is null until a processing step has built it.</summary>
    public NeighborSnapshot? neighborSnapshot;
    public readonly TileMarkerQuery tileQualityManager = new();
    public readonly int canonicalTileIDX, canonicalTileIDY;

    /// <summary>The tile's centre in world metres.</summary>
    public readonly Vector3 tileCenter;
    public readonly TileFeaturesBlock tileFeaturesBlock = new("Final");

    public Tile(int column, int row, Vector3 center)
    {
        canonicalTileIDX = column;
        canonicalTileIDY = row;
        tileCenter = center;
        TileID = $"{column}/{row}"; // stored because it is read in every frame
        sceneTileCenter = new Lazy<Vector3>(() => center - TileData.ReferencePoint);
        CreateTileFrame();
        tileGround = CreateTileGroundPolygon();
    }

    /// <summary>True when the last processing steps are done, so that lamps, trees, doors and balconies exist too.</summary>
    public bool IsFurnished { get; private set; }

    /// <summary>The lanes on which trucks drive. Null until <c>TileRoadClearance</c> has run.</summary>
    internal Lanes? Lanes;

    /// <summary>The features so near the tile's border that they may stand on a lane of the next tile.</summary>
    internal (Feature Feature, FootprintBox Box)[] AtBorder = [];

    /// <summary>Tells where the tile has water. Null until <c>TileWaterBanks</c> has run.</summary>
    internal OpenWater? Water;

    internal void MarkFurnished()
    {
        IsFurnished = true;
        TileBorderClearance.ClearWithNeighbors(this);
    }

    public Frame BoundaryFrame { get; private set; }
    public SimplePolygon tileGround { get; }
    public string TileID { get; }
    public string PathTileID => $"{canonicalTileIDX}-{canonicalTileIDY}";

    /// <summary>
    /// The centre in scene space. It is computed at the first call, from the reference point of that moment, and then kept.
    /// </summary>
    public Vector3 SceneTileCenter => sceneTileCenter.Value;

    [MemberNotNull(nameof(BoundaryFrame))]
    public void CreateTileFrame()
    {
        var outer = Square();
        var inner = new List<Vector3>(outer.Count);
        for (var i = 0; i < outer.Count; i++)
        {
            var corner = outer[i];
            var next = outer[(i + 1) % outer.Count];
            var previous = outer[(i + outer.Count - 1) % outer.Count];
            var alongBothSides = ((next - corner).Normalized() + (previous - corner).Normalized()) * 0.5f;
            inner.Add(corner - alongBothSides * MappingConstants.tileBoundarySpawningOffset);
        }
        inner.Reverse();
        BoundaryFrame = new Frame(outer, inner);
    }

    SimplePolygon CreateTileGroundPolygon()
    {
        var square = Square();
        return new SimplePolygon([square[0], square[3], square[2], square[1]]);
    }

    /// <summary>The corners counter-clockwise as seen from above, beginning with the south-western one.</summary>
    List<Vector3> Square()
    {
        var c = TileData.MapOffsetTilePoint(tileCenter, tileCenter);
        return
        [
            new(c.X - HalfSize, 0, c.Z - HalfSize), new(c.X + HalfSize, 0, c.Z - HalfSize),
            new(c.X + HalfSize, 0, c.Z + HalfSize), new(c.X - HalfSize, 0, c.Z + HalfSize),
        ];
    }

    // ---- features ----

    public void AddFinalFeatures<T>(FeatureSlot slot, IReadOnlyList<T> features) where T : Feature =>
        AddFeatures(slot, features, tileFeaturesBlock);

    public void AddFeatures<T>(FeatureSlot slot, IReadOnlyList<T> features, TileFeaturesBlock block) where T : Feature
    {
        lock (this)
            block.Add(slot, features);
    }

    public void ReplaceFinalFeatures<T>(FeatureSlot slot, IReadOnlyList<T> features) where T : Feature =>
        ReplaceFeatures(slot, features, tileFeaturesBlock);

    public void ReplaceFeatures<T>(FeatureSlot slot, IReadOnlyList<T> features, TileFeaturesBlock block) where T : Feature
    {
        lock (this)
            block.Replace(slot, features);
    }

    /// <summary>A new list, or null if no feature was ever added to the slot.</summary>
    public List<T>? GetFeatures<T>(FeatureSlot slot) where T : Feature
    {
        lock (this)
            return tileFeaturesBlock.Find(slot) is { } found ? Cast<T>(found, new List<T>(found.Count)) : null;
    }

    /// <summary>PERF: copies the array without a cast of each feature, so the main thread can call this for tens of thousands.</summary>
    public Feature[] CopyFeatures(FeatureSlot slot)
    {
        lock (this)
            return tileFeaturesBlock.Find(slot)?.ToArray() ?? [];
    }

    /// <summary>The features of all these slots, in the order of the slots.</summary>
    public List<T> GetFeatures<T>(FeatureSlot[] slots) where T : Feature
    {
        var all = new List<T>();
        lock (this)
            foreach (var slot in slots)
                if (tileFeaturesBlock.Find(slot) is { } found)
                    Cast(found, all);
        return all;
    }

    /// <summary>The features at these indexes of <see cref="GetAllFeaturesAcrossSlots"/>.</summary>
    public List<Feature> GetFeatures(List<int> indices)
    {
        var all = GetAllFeaturesAcrossSlots(tileFeaturesBlock);
        return indices.ConvertAll(i => all[i]);
    }

    public List<Feature> GetAllFeaturesAcrossSlots(TileFeaturesBlock block)
    {
        var all = new List<Feature>();
        lock (this)
            foreach (var slot in block.Slots)
                all.AddRange(block.Find(slot)!);
        return all;
    }

    static List<T> Cast<T>(List<Feature> features, List<T> into) where T : Feature
    {
        foreach (var feature in features)
            into.Add((T)feature);
        return into;
    }

    // ---- neighbours; they are known once neighborSnapshot is set ----

    public NeighborSnapshot BuildNeighborSnapshot(FeatureSlot[] slots, TileConfiguration configuration)
    {
        NeighborSnapshot snapshot;
        lock (this)
            snapshot = NeighborSnapshot.Copy(tileFeaturesBlock, slots);
        snapshot.BuildGraph(configuration, SceneTileCenter);
        return snapshot;
    }

    public List<Feature> GetNeighborsOfSlot(FeatureSlot slot, int indexWithinSlot, FeatureSlot neighborSlot) =>
        GetFeatureNeighbors<Feature>(slot, neighborSlot, indexWithinSlot);

    public List<T> GetFeatureNeighbors<T>(FeatureSlot slot, FeatureSlot neighborSlot, int indexWithinSlot) where T : Feature =>
        neighborSnapshot!.GetNeighborsOfSlot<T>(neighborSlot, neighborSnapshot.IndexOf(slot, indexWithinSlot));

    public List<T> GetFeatureNeighbors<T>(FeatureSlot slot, FeatureSlot neighborSlot, int indexWithinSlot, out List<int> neighborIndexes)
        where T : Feature =>
        neighborSnapshot!.GetNeighborsOfSlot<T>(neighborSlot, neighborSnapshot.IndexOf(slot, indexWithinSlot), out neighborIndexes);

    /// <summary>Frees what the features and the snapshot hold. The feature lists are kept.</summary>
    public void Dispose()
    {
        // PERF: this runs while the truck drives, so slots whose features have nothing to free are skipped as a whole.
        // The lock is needed because a worker task may still add features when the player leaves.
        lock (this)
            foreach (var slot in tileFeaturesBlock.Slots)
                if (slot.ClrType.IsAssignableTo(typeof(IDisposable)))
                    foreach (var feature in tileFeaturesBlock.Find(slot)!)
                        ((IDisposable)feature).Dispose();
        neighborSnapshot?.Dispose();
    }
}
