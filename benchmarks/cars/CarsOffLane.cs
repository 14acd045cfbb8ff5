using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Finds cars that stay beside their lanes.</summary>
sealed class CarsOffLane(PathGraphSystem.Singleton graph)
{
    /// <summary>A car this many metres from the middle of its lane is beside it.</summary>
    const float Beside = 3;
    const double Patience = 10; // seconds

    record struct Track(int Path, int PathBefore, double OnLane, bool IsOff);

    Dictionary<Entity, Track> tracks = [], next = [];

    public List<string> Found { get; } = [];

    public void Update(List<CarPose> cars, double now)
    {
        next.Clear();
        foreach (var car in cars)
        {
            var track = tracks.GetValueOrDefault(car.Car, new Track(car.Path, car.Path, now, false));
            if (track.Path != car.Path)
                track = track with { Path = car.Path, PathBefore = track.Path };

            // Cars switch to the next path a little before they reach it.
            if (IsOn(track.Path, car.Position) || IsOn(track.PathBefore, car.Position))
                track = track with { OnLane = now, IsOff = false };
            if (!track.IsOff && now - track.OnLane > Patience)
            {
                track.IsOff = true;
                Found.Add($"{car.Position:0} after {now:0} s");
            }
            next[car.Car] = track;
        }
        (tracks, next) = (next, tracks);
    }

    bool IsOn(int path, Vector3 place) => graph.Exist(path) && Vector3.Distance(graph.GetClosestPoint(path, place), place) < Beside;
}
