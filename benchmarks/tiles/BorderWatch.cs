using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Follows all cars and people of a drive across the borders of tiles.</summary>
sealed class BorderWatch(Host host)
{
    /// <summary>Frames between two updates.</summary>
    public const int FramesPerUpdate = 15;
    const float SecondsPerUpdate = FramesPerUpdate * TimedGame.FrameSeconds;

    /// <summary>Metres around the truck within which the player sees cars disappear.</summary>
    const float Near = 300;

    /// <summary>Metres. Farther from the truck, cars are spawned and removed as usual, so they don't count as lost.</summary>
    const float Staying = 100;

    /// <summary>
    /// In metres. A car that disappears farther than this from the end of its street didn't disappear because of the border.
    /// </summary>
    const float AtEnd = 20;

    /// <summary>A car that is back on the other side of its street within this many updates has turned round.</summary>
    const int UpdatesToTurn = (int)(12 / SecondsPerUpdate);
    const float StreetWidth = 7, LeastDistance = 12;

    /// <summary>Metres. A car that comes back after a longer distance has driven round a block or an island.</summary>
    const float LongestTurn = 40;
    const int Examples = 12;

    /// <param name="LaneStart">The start of the lane on which the car drives, like <paramref name="LaneEnd"/>.</param>
    readonly record struct Glance(Vector3 Place, Vector3 Forward, Vector3 LaneStart, Vector3 LaneEnd);

    sealed class Track
    {
        public string? Tile;
        public int Path;
        public float Distance;
        public Vector3 Place;
        public readonly Queue<Glance> Glances = new();
    }

    readonly Dictionary<Entity, Track> cars = [], people = [];
    readonly Dictionary<string, int> carCrossings = [], peopleCrossings = [];
    readonly List<string> turned = [];
    int lostAtEnds, lostWithTiles, lostOtherwise, comeBack;
    Vector3 truck;

    /// <summary>Whether the player could see cars disappear at a border.</summary>
    public bool IsNearBorder { get; private set; }

    public void Forget()
    {
        cars.Clear();
        people.Clear();
    }

    public void Update()
    {
        if (host.EntityWorld?.Entities is not { } entities)
            return;
        var place = host.FindAll<PalloweCarController>().Single().Transform.Position;
        if (Vector3.Distance(place, truck) > 50)
            Forget(); // the truck was put back on the road, or the scene's origin has moved
        truck = place;
        IsNearBorder = TileOf(place) is { } tile && DistanceToCenter(tile, place) > MappingConstants.HalfTileSize - Near;
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        Entity[] present = [.. entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().ToArray()];
        foreach (var car in cars.Keys.Except(present).ToArray())
        {
            cars.Remove(car, out var track);
            if (track!.Distance > Near)
                continue;
            if (!graph.Exist(track.Path))
                lostWithTiles++;
            else if (graph.GetConnectedPaths(track.Path).Length == 0
                && Vector3.Distance(graph.GetEndPosition(track.Path), track.Place) < AtEnd)
                lostAtEnds++;
            else if (track.Distance < Staying)
                lostOtherwise++;
        }
        foreach (var car in present)
        {
            var at = entities.Read<LocalTransform>(car);
            var track = Follow(cars, carCrossings, car, at);
            track.Path = entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
            if (graph.Exist(track.Path))
                FindTurn(track, new(at.Position, at.Forward, graph.GetStartPosition(track.Path), graph.GetEndPosition(track.Path)));
        }
        foreach (var person in entities.Query().All<PedestrianMovementSettings, LocalTransform>().ToArray())
            Follow(people, peopleCrossings, person, entities.Read<LocalTransform>(person));
    }

    Track Follow(Dictionary<Entity, Track> tracks, Dictionary<string, int> crossings, Entity one, LocalTransform at)
    {
        if (!tracks.TryGetValue(one, out var track))
            tracks[one] = track = new Track();
        var tile = TileOf(at.Position)?.TileID;
        if (tile is not null && track.Tile is { } before && before != tile && track.Distance < Near)
        {
            var direction = string.CompareOrdinal(before, tile) < 0 ? "one way" : "the other way";
            crossings[direction] = crossings.GetValueOrDefault(direction) + 1;
        }
        track.Tile = tile;
        track.Place = at.Position;
        track.Distance = Vector3.Distance(at.Position, truck);
        return track;
    }

    void FindTurn(Track track, in Glance now)
    {
        track.Glances.Enqueue(now);
        if (track.Glances.Count > UpdatesToTurn)
            track.Glances.Dequeue();
        if (track.Distance > Near)
            return;
        var length = 0f;
        var last = now.Place;
        foreach (var before in track.Glances.Reverse())
        {
            length += Vector3.Distance(before.Place, last);
            last = before.Place;
            if (length < LeastDistance
                || Vector3.Distance(before.Place, now.Place) > StreetWidth
                || Vector3.Dot(before.Forward, now.Forward) > -0.9f)
                continue;
            if (length < LongestTurn && AreOneStreet(before, now))
                turned.Add($"{now.Place.X:0}, {now.Place.Z:0} on {track.Tile}");
            else
                comeBack++;
            track.Glances.Clear();
            return;
        }
    }

    /// <summary>
    /// Whether both lanes belong to the same street. Two streets can run side by side behind a junction, and a car that turns from one into
    /// the other hasn't turned round.
    /// </summary>
    static bool AreOneStreet(in Glance before, in Glance now) =>
        before.LaneStart == now.LaneStart
        || Vector3.Distance(before.LaneStart, now.LaneEnd) < StreetWidth && Vector3.Distance(before.LaneEnd, now.LaneStart) < StreetWidth;

    static Tile? TileOf(Vector3 place)
    {
        foreach (var tile in TileData.ReadyTiles)
            if (DistanceToCenter(tile, place) <= MappingConstants.HalfTileSize)
                return tile;
        return null;
    }

    /// <summary>Distance from the middle of the tile, along the axis on which the place is nearest to the border.</summary>
    static float DistanceToCenter(Tile tile, Vector3 place)
    {
        var from = Vector3.Abs(place - tile.SceneTileCenter);
        return MathF.Max(from.X, from.Z);
    }

    public void Show()
    {
        foreach (var direction in (string[])["one way", "the other way"])
        {
            Figures.AtLeast($"cars that cross a tile's border {direction}", carCrossings.GetValueOrDefault(direction), 1, "");
            Figures.AtLeast($"people who cross a tile's border {direction}", peopleCrossings.GetValueOrDefault(direction), 1, "");
        }
        Figures.Show("cars near the truck that disappear at the end of a street", lostAtEnds, 0, "");
        Figures.Show("cars near the truck that disappear with their tile", lostWithTiles, 0, "");
        Figures.Tell("cars near the truck that are removed because they are stuck or wrecked", lostOtherwise, "");
        Figures.Show("cars near the truck that turn round in their street", turned.Count, 0, "");
        Figures.Tell("cars near the truck that come back round an island, or on a street beside theirs", comeBack, "");
        foreach (var where in turned.Take(Examples))
            Figures.Note("    " + where);
    }
}
