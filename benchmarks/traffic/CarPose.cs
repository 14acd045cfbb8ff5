using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Tests.Sim;

namespace Streethaul.Bench;

/// <summary>A car as seen from outside, and the path that it is meant to follow.</summary>
readonly record struct CarPose(Entity Car, Vector3 Position, Vector3 Forward, Vector3 Extents, int Path)
{
    /// <summary>A car keeps its place in the list; whoever replaces it takes the place over.</summary>
    public static void ReadAll(TrafficWorld traffic, List<CarPose> poses)
    {
        poses.Clear();
        foreach (Entity car in traffic.Cars)
        {
            ref readonly var transform = ref traffic.Entities.Read<LocalTransform>(car);
            poses.Add(new CarPose(car, transform.Position, transform.Forward, traffic.Entities.Read<BoundsComponent>(car).Extents,
                traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex));
        }
    }
}
