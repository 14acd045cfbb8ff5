using System.Diagnostics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// Runs the game once, with jobs in the streamed city and on prepared routes in both cities. The last ten jobs are all on prepared routes.
/// After each job, checks what the drive has left behind.
/// </summary>
static class PreparedRouteReport
{
    const int InARow = 10, LongRoute = 10;

    /// <summary>The first level with the longest jobs, whose routes can have ten tiles and more.</summary>
    const int Level = 8;

    public static void Run()
    {
        using var game = new SelfPlayedGame(eLocation.Copenhagen, seed: 1, Level);
        var work = new RouteWork();
        var left = new List<(int Tiles, int Colliders, int Meshes)>();
        Play(isPrepared: false);
        Play(isPrepared: true, LongRoute);
        Play(isPrepared: false);
        game.MoveTo(eLocation.Aarhus);
        Play(isPrepared: false);
        for (var i = 0; i < InARow; i++)
            Play(isPrepared: true, i == 0 ? LongRoute : 0);

        var prepared = game.Jobs.FindAll(job => job.IsPrepared);
        var longRoutes = prepared.FindAll(job => job.Job.allRouteTileIDs!.Length >= LongRoute);
        Figures.AtLeast("jobs delivered", game.Jobs.Count(job => job.IsDelivered), InARow + 4, "");
        Figures.AtLeast("cities with jobs of both kinds", game.Jobs.GroupBy(job => job.City).Count(HasBothKinds), 2, "");
        Figures.Show("errors in the log", game.Host.LogLines.Errors.Length, 0, "");
        Figures.Show("tiles left in memory after a job", left.Max(l => l.Tiles), 0, "");
        Figures.Show("difference in colliders between two jobs", left.Max(l => l.Colliders) - left.Min(l => l.Colliders), 0, "");
        Figures.Show("difference in visible meshes between two jobs", left.Max(l => l.Meshes) - left.Min(l => l.Meshes), 0, "");
        Figures.AtLeast($"routes of {LongRoute} tiles or more", longRoutes.Count, 1, "");
        Figures.Show("longest loading screen of a prepared route", prepared.Max(job => job.LoadingSeconds), 10, "s");
        Figures.Show("most memory of the process", game.Jobs[^1].PeakMegabytes, 1500, "MB");
        Figures.Show(
            "props, street names and labels, of a frame at 60 a second: 99th percentile",
            Figures.Percentile(work.Shares, 99),
            3,
            "%");
        Figures.Tell("  on average", work.Shares.Average(), "%");

        void Play(bool isPrepared, int leastTiles = 0)
        {
            game.Host.Watch = isPrepared ? work : null;
            if (game.PlayJob(isPrepared, isPrepared ? work.EndFrame : null, leastTiles) is null)
                throw new InvalidOperationException(game.Host.LogLines.Errors[^1]);
            game.FinishJob();
            var tiles = 0;
            TileData.ForAllTiles((Tile _) => tiles++);
            left.Add((tiles, game.Host.FindAll<Collider>().Count(), game.Host.FindAll<MeshRenderer>().Count()));
        }
    }

    static bool HasBothKinds(IEnumerable<JobRecord> jobs) => jobs.Any(job => job.IsPrepared) && jobs.Any(job => !job.IsPrepared);

    /// <summary>Adds up, frame by frame, the time of everything that runs for the prepared route during a drive.</summary>
    sealed class RouteWork : IFrameWatch
    {
        static readonly HashSet<object> workers =
        [
            typeof(PlayerBreakableRoadSide), typeof(BreakableProp), typeof(TileUnderTruck),
            typeof(FullMapStreetNameAnnouncement), typeof(TruckHUDNotificationsController),
        ];

        long pieceStart;
        TimeSpan inFrame;

        /// <summary>Shares of a frame at 60 frames a second, in percent.</summary>
        public List<double> Shares { get; } = [];

        public void Done(object who)
        {
            if (workers.Contains(who))
                inFrame += Stopwatch.GetElapsedTime(pieceStart);
            pieceStart = Stopwatch.GetTimestamp();
        }

        public void EndFrame()
        {
            if (inFrame > TimeSpan.Zero)
                Shares.Add(inFrame.TotalSeconds * 60 * 100);
            inFrame = TimeSpan.Zero;
        }
    }
}
