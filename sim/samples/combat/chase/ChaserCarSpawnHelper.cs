using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

public readonly record struct RigidTransform(Quaternion Rotation, Vector3 Position);

/// <summary>Finds places on the roads where police cars can spawn.</summary>
static class ChaserCarSpawnHelper
{
    /// <summary>
    /// Picks a random one of the road nodes at which the traffic may spawn cars now. The rotation points towards the target.
    /// </summary>
    public static bool GetSpawnPosition(Vector3 targetPosition, out Vector3 position, out Quaternion rotation)
    {
        position = Vector3.Zero;
        rotation = Quaternion.Identity;
        var nodes = DefaultWorldUtils.DefaultWorld.GetOrCreate<TrafficSpawnerSystem>().PermittedTrafficNodeGroup?.ToArray() ?? [];
        if (nodes.Length == 0)
            return false;
        position = DefaultWorldUtils.EntityManager.Read<LocalTransform>(nodes[Host.Current!.Random.Next(nodes.Length)]).Position;
        var toTarget = (targetPosition - position).Flat().Normalized();
        if (!toTarget.IsZero())
            rotation = Rotations.Look(toTarget);
        return true;
    }

    /// <summary>Returns all zeros if there is no such node.</summary>
    public static RigidTransform GetSpawnPoint(Vector3 targetPosition) =>
        GetSpawnPosition(targetPosition, out var position, out var rotation) ? new RigidTransform(rotation, position) : default;
}
