using System.Diagnostics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Maps;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Moves straight across a city and back, tile by tile, in real time, and removes the tiles behind.</summary>
sealed class CityDrive : IDisposable
{
    const float FrameSeconds = 1 / 60f;

    /// <summary>This many tiles are entered before the measurement, because the runtime is still compiling then.</summary>
    const int WarmUp = 3;

    readonly Host host = new();
    readonly List<double> frames = [], pauses = [], waits = [], memory = [];

    public CityDrive(MapCity city)
    {
        host.Load("Drive", static _ => { });
        Servers.Connect(host);
        var row = (city.FirstRow + city.LastRow) / 2;
        var columns = Enumerable.Range(city.FirstColumn, city.LastColumn - city.FirstColumn + 1).ToArray();
        foreach (var column in columns[..WarmUp])
            Enter(column, row);
        frames.Clear();
        pauses.Clear();
        waits.Clear();
        foreach (var column in columns[WarmUp..].Concat(columns[WarmUp..].Reverse()))
        {
            Enter(column, row);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
        }
    }

    // One frame in a hundred is ignored, since a busy machine may delay it.
    public double LongestFrame => Longest(frames);
    public double LongestPause => Longest(pauses);
    static double Longest(List<double> times) => times.Order().ElementAt(times.Count - 1 - times.Count / 100);

    public double LongestWait => waits.Max();

    /// <summary>Memory on the way back, relative to the memory at the same place on the way out.</summary>
    public double MemoryGrowth =>
        memory.Zip(Enumerable.Reverse(memory)).Skip(1).Take(memory.Count / 2 - 1).Average(m => m.Second / m.First);

    public double MostMemory => memory.Max();

    /// <summary>Loads a tile and its neighbours to the north and south, and removes all tiles that are more than one column away.</summary>
    void Enter(int column, int row)
    {
        TileData.ForAllTiles((Tile tile) =>
        {
            if (Math.Abs(tile.canonicalTileIDX - column) > 1)
                TileData.Instance.MarkTileDataForRemoval(tile.TileID);
        });
        var start = Stopwatch.GetTimestamp();
        var left = 0;
        void Furnished(string[] ids, eTileRoutine routine) => left--;
        TileDataRequester.TileDataPostProcessed += Furnished;
        for (var side = -1; side <= 1; side++)
            if (TileDataRequester.Instance.RequestTile(column, row + side, eTileRoutine.StandardVisualization))
                left++;
        while (left > 0)
            Step();
        TileDataRequester.TileDataPostProcessed -= Furnished;
        waits.Add(Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    void Step()
    {
        var paused = GC.GetTotalPauseDuration();
        var milliseconds = Stopwatches.Once(() => host.Step(FrameSeconds));
        frames.Add(milliseconds - (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
        var rest = 1000 * FrameSeconds - milliseconds;
        if (rest > 0)
            Thread.Sleep((int)rest);
        pauses.Add((GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
    }

    public void Dispose() => host.Dispose();
}
