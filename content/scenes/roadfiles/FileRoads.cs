using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Builds quarters along the streets of files. They can also be put away all at once, and come back as they were.</summary>
sealed class FileRoads : SceneComponent, ITrafficRoads
{
    readonly List<Quarter> standing = [];
    readonly RoadNetworkAsset store = new();
    SceneObject? streets;
    bool hasChanged;

    static RuntimeRoadManagerCustom? Manager => RuntimeRoadManagerCustom.Instance;

    public bool IsReady => Manager is { Init: true };
    public bool InProgress => Manager is { InProgress: true };
    public bool IsPutAway { get; private set; }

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
        BlindStreets.Mark(IsPutAway ? [] : [.. standing.Select(quarter => quarter.Roads)], Manager!);
    }

    public object CreateRoads(Func<TrafficStreets> read)
    {
        var pieces =
            RuntimeRawSceneManager.Instance!.CreateRoadsInternal([.. read().Lines.Select(line => new RoadSceneUtils.RawPathData(line))]);
        var quarter = new Quarter(pieces, QuarterDrawing.ShowHouses(Object, pieces));
        standing.Add(quarter);
        ShowStreets();
        Add(pieces);
        return quarter;
    }

    /// <summary>Not while a worker fits the lanes of new streets to each other.</summary>
    void ShowStreets()
    {
        streets?.Destroy();
        streets = standing.Count == 0
            ? null
            : QuarterDrawing.ShowStreets(Object, [.. standing.SelectMany(quarter => quarter.Roads.Pieces)]);
    }

    public void RemoveRoads(object roads)
    {
        var quarter = (Quarter)roads;
        standing.Remove(quarter);
        quarter.Shown.Destroy();
        Manager!.RemoveSegments(quarter.Roads.Pieces);
        ShowStreets();
        hasChanged = true;
    }

    public void PutAway()
    {
        store.Pack([.. standing.SelectMany(quarter => quarter.Roads.Pieces)]);
        foreach (var quarter in standing)
        {
            Manager!.RemoveSegments(quarter.Roads.Pieces);
            quarter.Shown.SetActive(false);
        }
        streets?.SetActive(false);
        IsPutAway = hasChanged = true;
    }

    public void BringBack()
    {
        var pieces = store.Unpack();
        var first = 0;
        foreach (var quarter in standing)
        {
            quarter.Roads.Pieces = pieces.GetRange(first, quarter.Roads.Pieces.Count);
            first += quarter.Roads.Pieces.Count;
            quarter.Shown.SetActive(true);
        }
        streets?.SetActive(true);
        if (pieces.Count > 0)
            Add(pieces);
        IsPutAway = false;
    }

    void Add(List<RuntimeSegmentCustom> pieces) => Manager!.AddSegmentsBatched(pieces, _ => hasChanged = true, addSegmentPerIteration: 0);

    sealed class Quarter(List<RuntimeSegmentCustom> pieces, SceneObject shown)
    {
        /// <summary>So far that no street reaches its border. Those which no other file goes on with are blind.</summary>
        static readonly TileSquare everywhere = new(Vector3.Zero, float.MaxValue);

        public readonly TileRoads Roads = new() { Pieces = pieces, Square = everywhere };
        public readonly SceneObject Shown = shown;
    }
}
