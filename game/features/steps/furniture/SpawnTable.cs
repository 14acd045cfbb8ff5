using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// For one kind of position: the classes of objects, their chances as ascending thresholds, and their rotations in degrees.
/// </summary>
readonly record struct SpawnTable(SpawnClass[] Classes, float[] Chances, float[] Rotations)
{
    /// <summary>Picks a class at random, with its rotation relative to the direction. Returns null if no object is to be placed.</summary>
    public (SpawnClass Class, Quaternion Look)? Draw(ref MapRandom random, Vector3 direction)
    {
        var index = random.NextIndex(Chances);
        return index < 0 ? null : (Classes[index], Towards(direction, Rotations[index]));
    }

    static Quaternion Towards(Vector3 direction, float yaw) =>
        Engine.Rotations.Look(Vector3.Transform(direction, Engine.Rotations.Yaw(yaw)));
}
