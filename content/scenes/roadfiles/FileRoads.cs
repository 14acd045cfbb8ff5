using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Builds town quarters along streets that are read from files. All of them can be removed at once and restored later.</summary>
sealed class FileRoads : SceneComponent, ITrafficRoads
{
    readonly List<Quarter> quarters = [];
    readonly RoadNetworkAsset removedRoads = new();
    SceneObject? streets;
    bool hasChanged;

    static RuntimeRoadManagerCustom? Manager => RuntimeRoadManagerCustom.Instance;

    public bool IsReady => Manager is { Init: true };
    public bool InProgress => Manager is { InProgress: true };
    public bool AreAllRemoved { get; private set; }

    protected override void Wake() => Host.SetService<ITrafficRoads>(this);

    protected override void Removed()
    {
        if (Host.Service<ITrafficRoads>() == this)
            Host.SetService<ITrafficRoads>(null);
    }

    protected override void EachFrame()
    {
        if (!hasChanged || InProgress)
            return;
        hasChanged = false;
        ClosedLanes.Update(AreAllRemoved ? [] : [.. quarters.Select(quarter => quarter.Roads)], Manager!);
    }

    public object CreateRoads(Func<TrafficStreets> read)
    {
        var pieces =
            RuntimeRawSceneManager.Instance!.CreateRoadsInternal([.. read().Lines.Select(line => new RoadSceneUtils.RawPathData(line))]);
        var quarter = new Quarter(pieces, QuarterDrawing.ShowHouses(Object, pieces));
        quarters.Add(quarter);
        ShowStreets();
        Add(pieces);
        return quarter;
    }

    /// <summary>
    /// Draws the streets of all files. It must not run while a worker task joins the lanes of new streets, because that task changes the
    /// lanes that are drawn.
    /// </summary>
    void ShowStreets()
    {
        streets?.Destroy();
        streets = quarters.Count == 0
            ? null
            : QuarterDrawing.ShowStreets(Object, [.. quarters.SelectMany(quarter => quarter.Roads.Pieces)]);
    }

    public void RemoveRoads(object roads)
    {
        var quarter = (Quarter)roads;
        quarters.Remove(quarter);
        quarter.Shown.Destroy();
        Manager!.RemoveSegments(quarter.Roads.Pieces);
        ShowStreets();
        hasChanged = true;
    }

    public void RemoveAll()
    {
        removedRoads.Pack([.. quarters.SelectMany(quarter => quarter.Roads.Pieces)]);
        foreach (var quarter in quarters)
        {
            Manager!.RemoveSegments(quarter.Roads.Pieces);
            quarter.Shown.SetActive(false);
        }
        streets?.SetActive(false);
        AreAllRemoved = hasChanged = true;
    }

    public void RestoreAll()
    {
        var pieces = removedRoads.Unpack();
        var first = 0;
        foreach (var quarter in quarters)
        {
            quarter.Roads.Pieces = pieces.GetRange(first, quarter.Roads.Pieces.Count);
            first += quarter.Roads.Pieces.Count;
            quarter.Shown.SetActive(true);
        }
        streets?.SetActive(true);
        if (pieces.Count > 0)
            Add(pieces);
        AreAllRemoved = false;
    }

    void Add(List<RuntimeSegmentCustom> pieces) => Manager!.AddSegmentsBatched(pieces, _ => hasChanged = true, addSegmentPerIteration: 0);

    sealed class Quarter(List<RuntimeSegmentCustom> pieces, SceneObject shown)
    {
        /// <summary>
        /// An endless square, so that no street reaches its border. A street that no other file continues is thus a dead end.
        /// </summary>
        static readonly TileSquare everywhere = new(Vector3.Zero, float.MaxValue);

        public readonly MapTileRoads Roads = new() { Pieces = pieces, Square = everywhere };
        public readonly SceneObject Shown = shown;
    }
}
