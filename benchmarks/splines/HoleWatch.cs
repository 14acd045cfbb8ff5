/*
 * Loads a city, gives it ten seconds to arrive, then sends the pilot off and counts once a second
 * the road points near the traveller that no visible street mesh covers. Step keeps the simulation
 * at real pace, and CountHoles compares the roads of the ready tiles with the meshes in the scene.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Rushes through a city at 90 km/h and looks every second whether all streets near by have a surface.</summary>
static class HoleWatch
{
    const float FrameTime = 1 / 30f, Near = 150;
    const int FramesToArrive = 300, Seconds = 30;

    public static void Run(string city)
    {
        using var host = new Host();
        Servers.Connect(host);
        Scenes.Define(host);
        Fonts.Load(host);
        host.Load(city);
        var (clock, frames, holes) = (Stopwatch.StartNew(), 0, 0);
        Step(FramesToArrive);
        PilotOrder.Of(host).IsOn = true;
        var traveller = host.Find("Traveller")!.Transform;
        for (var second = 0; second < Seconds; second++)
        {
            Step(30);
            // A place that stays uncovered is counted again in each second.
            holes += CountHoles(host, traveller.Position);
        }
        Figures.Show($"{city}: places without street in {Seconds} s at 90 km/h", holes, 0, "");

        // At their real pace, so that the workers which prepare tiles have as long as in play.
        void Step(int count)
        {
            for (var last = frames + count; frames < last; frames++)
            {
                host.Step(FrameTime);
                // The clock runs across all calls, so a late frame isn't followed by a wait until
                // the game has caught up. Frame 300 is due at 10 s; if it is done at 9.8 s, the
                // thread sleeps for 0.2 s.
                var ahead = frames * FrameTime - clock.Elapsed.TotalSeconds;
                if (ahead > 0) Thread.Sleep(TimeSpan.FromSeconds(ahead));
            }
        }
    }

    static int CountHoles(Host host, Vector3 place)
    {
        // Meshes are taken from 750 m around, far more than the 150 m for points, because a mesh
        // can reach far from its own position.
        var surface = new Tests.Visual.Surface(host.FindAll<MeshRenderer>().Where(r =>
            r is { IsVisible: true, Mesh: not null, Object.Name: "Road" or "JunctionT" or "JunctionCross" } && Vector3.Distance(r.Transform.Position, place) < 5 * Near));
        var holes = 0;
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                if (road.ProximityCheck(place) < Near * Near) holes += road.roadWaypointPoints!.Count(p => Vector3.Distance(p, place) < Near && !surface.Covers(p));
        });
        return holes;
    }
}
