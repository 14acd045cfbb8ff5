using System.Numerics;

namespace Streethaul.Features;

/// <summary>Which classes of objects stand at a kind of place, how likely each is, and how it is turned.</summary>
readonly record struct SpawnTable(SpawnClass[] Classes, float[] Chances, float[] Rotations)
{
    /// <summary>A class and its rotation towards a direction, or nothing.</summary>
    public (SpawnClass Class, Quaternion Look)? Draw(ref MapRandom random, Vector3 direction)
    {
        var index = random.NextIndex(Chances);
        return index < 0 ? null : (Classes[index], Towards(direction, Rotations[index]));
    }

    static Quaternion Towards(Vector3 direction, float yaw) =>
        Engine.Rotations.Look(Vector3.Transform(direction, Engine.Rotations.Yaw(yaw)));
}
