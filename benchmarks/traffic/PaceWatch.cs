using System.Numerics;
using System.Runtime.InteropServices;
using Streethaul.Entities;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Measures how fast cars move on.</summary>
sealed class PaceWatch
{
    const float Progress = 5, LongestWait = 90;

    /// <summary>Metres. A car that moves farther between two updates was put somewhere else.</summary>
    const float Jump = 15;

    record struct Track(Vector3 Last, Vector3 Anchor, double AnchorTime);

    readonly Dictionary<Entity, Track> tracks = [];
    double carSeconds, standing, stuck, metres;

    public double MeanKmh => metres / carSeconds * 3.6;
    public double StandingPercent => 100 * standing / carSeconds;

    /// <summary>Share of the time in which cars had moved less than 5 m in the last 90 s.</summary>
    public double StuckPercent => 100 * stuck / carSeconds;
    public double CarMinutes => carSeconds / 60;

    /// <summary>Call it when the world changes, because cars of another world can have equal entities.</summary>
    public void Forget() => tracks.Clear();

    public void Update(List<CarPose> cars, double now, float seconds)
    {
        foreach (var car in cars)
        {
            var position = car.Position;
            ref var track = ref CollectionsMarshal.GetValueRefOrAddDefault(tracks, car.Car, out var isKnown);
            if (!isKnown || Vector3.Distance(track.Last, position) > Jump)
            {
                track = new Track(position, position, now);
                continue;
            }
            var moved = Vector3.Distance(track.Last, position);
            track.Last = position;
            carSeconds += seconds;
            metres += moved;
            if (moved < SpeedComponent.StandsBelow * seconds)
                standing += seconds;
            if (Vector3.Distance(track.Anchor, position) >= Progress)
            {
                track.Anchor = position;
                track.AnchorTime = now;
            }
            else if (now - track.AnchorTime > LongestWait)
                stuck += seconds;
        }
    }
}
