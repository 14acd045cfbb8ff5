using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tests.Tiles;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Puts the roads of neighbouring tiles into a running world, as a drive does, and takes them out again.</summary>
sealed class RoadsInWorld
{
    /// <summary>Tiles in each direction from the one in the middle.</summary>
    const int Reach = 2;
    const int SegmentsPerFrame = 32;

    /// <summary>An end of a road this near to a border leads across it, in metres.</summary>
    const float AtBorder = 0.5f;

    public RoadSurvey.Share LinkedBorderEnds;
    public int Errors;

    /// <summary>Milliseconds of the main thread in whole frames.</summary>
    public readonly List<double> Adding = [], Removing = [];

    public void Inspect(CityTile middle)
    {
        using var host = new Host();
        TileData.SetReferencePoint(SceneOrigin.TileCenter(middle.Column, middle.Row), "");
        RuntimeRoadManagerCustom? manager = null;
        host.Load("Roads", scene => manager = scene.Create("roads").Add<RuntimeRoadManagerCustom>());
        var entities = DefaultWorldHolder.Of(host).Entities;
        entities.Add(entities.Create(), new PathGraphReference());
        while (!manager!.Init) host.Step(0.02f);

        var hasChanged = false;
        manager.OnComplete += () => hasChanged = true;
        manager.OnRemoved += _ => hasChanged = true;

        List<(Vector3 Center, List<RuntimeSegmentCustom> Roads)> tiles = [];
        foreach (var tile in CityTile.All)
        {
            if (Math.Max(Math.Abs(tile.Column - middle.Column), Math.Abs(tile.Row - middle.Row)) > Reach) continue;
            using var building = new TileAtOnce(tile.Column, tile.Row, tile.Packed, CityRecords.Tiles);
            var streets = StreetsOfTile.Of(building.Build());
            if (streets.Square is not { } square) continue;
            tiles.Add((square.Center, StreetRoads.Build(streets)));
            manager.AddSegmentsBatched(tiles[^1].Roads, null, SegmentsPerFrame);
            while (manager.InProgress) Step(Adding);
        }
        foreach (var (center, roads) in tiles) CountBorderEnds(center, roads, [.. tiles.Select(tile => tile.Center)]);
        foreach (var (_, roads) in tiles)
        {
            var isOver = false;
            manager.RemoveSegmentsBatched(roads, () => isOver = true, SegmentsPerFrame);
            while (!isOver) Step(Removing);
        }
        Errors += host.LogLines.Errors.Count();

        // Frames in which the worker wasn't ready yet would hide the others.
        void Step(List<double> times)
        {
            hasChanged = false;
            var start = ThreadClock.Milliseconds;
            host.Step(0.02f);
            if (hasChanged) times.Add(ThreadClock.Milliseconds - start);
        }
    }

    void CountBorderEnds(Vector3 center, List<RuntimeSegmentCustom> roads, List<Vector3> tiles)
    {
        foreach (var node in roads.SelectMany(road => road.Nodes))
        {
            var fromMiddle = node.Position - center;
            var across = MathF.Abs(fromMiddle.X) > MathF.Abs(fromMiddle.Z) ? new Vector3(MathF.Sign(fromMiddle.X), 0, 0) : new Vector3(0, 0, MathF.Sign(fromMiddle.Z));
            if (Vector3.Dot(fromMiddle, across) < MappingConstants.HalfTileSize - AtBorder) continue;
            var neighbour = center + across * MappingConstants.HalfTileSize * 2;
            if (tiles.Exists(tile => Vector3.Distance(tile, neighbour) < AtBorder)) LinkedBorderEnds.Count(node.ConnectedExternalNode is not null);
        }
    }
}
