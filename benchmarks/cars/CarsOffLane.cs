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

    record struct Track(double OnLane, bool IsOff);

    Dictionary<Entity, Track> tracks = [], next = [];

    public List<string> Found { get; } = [];

    public void Update(List<CarPose> cars, double now)
    {
        next.Clear();
        foreach (var car in cars)
        {
            var track = tracks.GetValueOrDefault(car.Car, new Track(now, false));
            if (graph.Exist(car.Path) && IsOnLane(car))
                track = new Track(now, false);
            if (!track.IsOff && now - track.OnLane > Patience)
            {
                track.IsOff = true;
                Found.Add($"{car.Position:0} after {now:0} s");
            }
            next[car.Car] = track;
        }
        (tracks, next) = (next, tracks);
    }

    /// <summary>Cars switch to the next path a little before they reach it, for example at a stop line.</summary>
    bool IsOnLane(in CarPose car)
    {
        if (IsOn(car.Path, car.Position))
            return true;
        foreach (var before in graph.GetConnectedByPaths(car.Path))
            if (IsOn(before, car.Position))
                return true;
        return false;
    }

    bool IsOn(int path, Vector3 place) => Vector3.Distance(graph.GetClosestPoint(path, place), place) < Beside;
}
