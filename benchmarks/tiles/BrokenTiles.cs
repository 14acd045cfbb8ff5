using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Builds roads from broken tiles and adds them around the truck, while the autopilot drives among cars and people.</summary>
sealed class BrokenTiles : IDisposable
{
    const int Tiles = 1000;

    /// <summary>Only one of this many tiles is added to the world, since adding and removing its roads takes seconds.</summary>
    const int TilesPerAddition = 5;

    /// <summary>Roads are kept for this time, so that cars drive on them.</summary>
    const int FramesOnRoads = 30;

    /// <summary>The search for dead links takes long, so it only runs once in this many additions.</summary>
    const int AdditionsPerCheck = 5;

    readonly CityTile[] intact = [.. CityTile.All.Where(tile => tile.Packed.Length > 1000)];
    readonly SelfPlayedGame game = new(eLocation.Copenhagen, seed: 1);
    readonly ConcurrentDictionary<string, double> secondsToBuild = [];
    readonly ConcurrentDictionary<string, string> loggedTooMuch = [];
    readonly HashSet<string> deadLinks = [];
    IEnumerator? adding;
    int additions;

    public void Run()
    {
        while (additions < Tiles / TilesPerAddition)
            if (game.PlayJob(onPreparedRoute: false, OnFrame) is null)
                throw new InvalidOperationException("The game is stuck.");
    }

    /// <summary>
    /// Adds and removes the roads of one tile after another, a little in each frame. Roads that are there when a job ends are removed with
    /// the drive, and added again in the next one.
    /// </summary>
    void OnFrame()
    {
        if (!TimedGame.IsOnRoad)
            adding = null;
        else if (adding?.MoveNext() == true)
            return;
        else if (additions < Tiles / TilesPerAddition)
            adding = AddNext();
        else
            MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
    }

    IEnumerator AddNext()
    {
        var traffic = game.Host.Service<ITrafficRoads>()!;
        while (traffic.InProgress)
            yield return null;
        var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
        var first = additions * TilesPerAddition;
        var building = Task.Run(() => BuildSome(first, truck));
        while (!building.IsCompleted)
        {
            // Without a pause the drive would take half of a single core from the builder, and end before many tiles are built.
            Thread.Sleep(TimeSpan.FromSeconds(SelfPlayedGame.FrameTime));
            yield return null;
        }
        var roads = traffic.CreateRoads(() => building.Result);
        while (traffic.InProgress)
            yield return null;
        for (var frame = 0; frame < FramesOnRoads; frame++)
            yield return null;
        if (additions % AdditionsPerCheck == 0)
            deadLinks.UnionWith(DeadLinks.In(game.Host.EntityWorld!.Entities));
        traffic.RemoveRoads(roads);
        additions++;
    }

    TrafficStreets BuildSome(int first, Vector3 truck)
    {
        for (var number = first; number < first + TilesPerAddition - 1; number++)
            Build(number, truck);
        return Build(first + TilesPerAddition - 1, truck);
    }

    /// <summary>
    /// Builds the roads of a broken tile in a separate game, whose origin is chosen so that the middle of the tile is at the truck.
    /// </summary>
    TrafficStreets Build(int number, Vector3 truck)
    {
        var random = new Random(number);
        var tile = intact[random.Next(intact.Length)];
        var bytes = BrokenTile.From(tile.Packed, random);
        using var host = new Host();
        TileData.SetReferencePoint(SceneOrigin.TileCenter(tile.Column, tile.Row) - truck.OnGround(), "");
        var start = ThreadClock.Milliseconds;
        using var build = new TileAtOnce(tile.Column, tile.Row, bytes, CityRecords.Tiles);
        var streets = StreetsOfTile.Of(build.Build());
        StreetRoads.Build(streets);
        var name = $"{tile.Column}/{tile.Row}, number {number}";
        secondsToBuild[name] = (ThreadClock.Milliseconds - start) / 1000;
        string[] lines = [.. host.LogLines.Errors, .. host.LogLines.Of(LogLevel.Warning)];
        if (lines.Length > 1)
            loggedTooMuch[name] = $"{name}: {lines.Length} lines, such as {lines[0]}";
        return streets;
    }

    public void Show()
    {
        Figures.AtLeast("broken tiles whose roads were built during a drive", secondsToBuild.Count, Tiles, "");
        var (slowest, seconds) = secondsToBuild.MaxBy(static tile => tile.Value);
        Figures.Show("  slowest tile", seconds, 5, "s");
        Figures.Note($"    {slowest}");
        Figures.Tell("  median", Figures.Median(secondsToBuild.Values), "s");
        Figures.ShowCases("broken tiles that write more than one line to the log", [.. loggedTooMuch.Values]);
        Figures.ShowCases("links to removed entities and paths", deadLinks);
        Figures.ShowCases("errors in the log of the drive", game.Host.LogLines.Errors);
    }

    public void Dispose() => game.Dispose();
}
