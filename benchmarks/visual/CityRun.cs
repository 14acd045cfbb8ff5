using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>
/// A game whose frames follow the frame rate of its graphics level. While map tiles are being prepared it runs in real time, so that the
/// worker tasks have as long as in play. Otherwise it runs as fast as possible.
/// </summary>
sealed class CityRun : IDisposable
{
    public readonly Host Host = new();
    public readonly float FrameTime;
    readonly Renderer renderer;
    readonly PictureTaker taker = new();
    readonly FrameCosts costs = new();
    readonly Stopwatch sinceFrame = Stopwatch.StartNew();

    public CityRun(GameWindow window, int quality)
    {
        var graphics = GraphicsSettings.Of(Host);
        graphics.Quality = quality;
        graphics.IsFixed = true;
        FrameTime = 1f / GameQualityOperations.qualityLevels[quality].fps;
        renderer = new Renderer(window.Gl, isSoftware: false);
        VisibleWorld.Of(Host).WindowSize = window.Size;
        Host.Watch = costs;
        Host.Random = new SeededRandom(1);
        Servers.Connect(Host);
        Scenes.Define(Host);
        Fonts.Load(Host);
    }

    /// <summary>Whether tiles are requested, or loaded but not complete.</summary>
    public static bool IsPreparingTiles
    {
        get
        {
            if (!TileDataRequester.Exists)
                return false;
            var isPreparing = TileDataRequester.Instance.HasPendingRequests;
            TileData.ForAllTiles((Tile tile) => isPreparing |= !tile.IsFurnished);
            return isPreparing;
        }
    }

    public int DrawCalls => renderer.Figures.DrawCalls;

    public FrameCosts Costs => costs;

    public FrameCost Step()
    {
        var ahead = FrameTime - sinceFrame.Elapsed.TotalSeconds;
        if (ahead > 0 && IsPreparingTiles)
            Thread.Sleep(TimeSpan.FromSeconds(ahead));
        sinceFrame.Restart();
        costs.Begin();
        Host.Step(FrameTime);
        renderer.Draw(taker.Take(Host));
        costs.Done(GameRun.Drawing);
        return costs.End();
    }

    public void Dispose() => Host.Dispose();
}
