using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Measures how well cars keep to their lanes.</summary>
sealed class LaneWatch(PathGraphSystem.Singleton graph)
{
    const float Beside = 1.5f, Lost = 15, Detour = 60; // metres

    record struct Track(Entity Car, int Path, int PathBefore, Vector3 Last, float Driven, bool IsLost);

    Track[] tracks = [];
    int checks, besideLane;

    /// <summary>Cars that left the road, or drove on without reaching the end of their path.</summary>
    public int LostCars { get; private set; }
    public double BesideLanePercent => 100.0 * besideLane / checks;

    public void Update(List<CarPose> cars)
    {
        Array.Resize(ref tracks, cars.Count);
        for (var i = 0; i < cars.Count; i++)
        {
            ref var track = ref tracks[i];
            var car = cars[i];
            if (track.Car != car.Car)
                track = new Track(car.Car, car.Path, car.Path, car.Position, 0, false);
            if (track.Path != car.Path)
                track = track with { Path = car.Path, PathBefore = track.Path, Driven = 0, IsLost = false };
            track.Driven += Vector3.Distance(track.Last, car.Position);
            track.Last = car.Position;

            // Cars switch to the next path a little before they reach it.
            var distance = Math.Min(DistanceTo(track.Path, car.Position), DistanceTo(track.PathBefore, car.Position));
            checks++;
            if (distance > Beside)
                besideLane++;
            if (track.IsLost || distance < Lost && track.Driven < graph.GetPathData(car.Path).PathLength + Detour)
                continue;
            track.IsLost = true;
            LostCars++;
        }
    }

    float DistanceTo(int path, Vector3 place) =>
        LaneLine.Nearest(graph, path, place) is { } nearest ? Vector3.Distance(place, nearest) : float.MaxValue;
}
