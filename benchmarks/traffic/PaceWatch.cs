using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>How fast cars get on.</summary>
sealed class PaceWatch
{
    const float StandsBelow = 0.1f; // metres a second
    const float Progress = 5, LongestWait = 90;

    record struct Track(Entity Car, Vector3 Last, Vector3 Anchor, double AnchorTime);

    Track[] tracks = [];
    double carSeconds, standing, stuck, metres;

    public double MeanKmh => metres / carSeconds * 3.6;
    public double StandingPercent => 100 * standing / carSeconds;

    /// <summary>Share of the time in which cars hadn't got 5 m in the last 90 s.</summary>
    public double StuckPercent => 100 * stuck / carSeconds;
    public double CarMinutes => carSeconds / 60;

    public void Look(List<CarPose> cars, double now, float seconds)
    {
        Array.Resize(ref tracks, cars.Count);
        for (int i = 0; i < cars.Count; i++)
        {
            ref Track track = ref tracks[i];
            Vector3 position = cars[i].Position;
            if (track.Car != cars[i].Car)
            {
                track = new Track(cars[i].Car, position, position, now);
                continue;
            }
            float moved = Vector3.Distance(track.Last, position);
            track.Last = position;
            carSeconds += seconds;
            metres += moved;
            if (moved < StandsBelow * seconds)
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
