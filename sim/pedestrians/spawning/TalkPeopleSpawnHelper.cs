namespace Streethaul.Sim.Pedestrians;

/// <summary>Places talking pedestrians in a ring, facing each other.</summary>
public static class TalkPeopleSpawnHelper
{
    /// <summary>
    /// Least distance in metres between the middles of two rings. If they were closer, people would stand in one another.
    /// </summary>
    public const float BetweenGroups = 2.2f;

    /// <summary>Usual distance from the middle of the ring, in metres.</summary>
    const float DISTANCE_FROM_SPAWN_POINT = 0.6f;

    /// <summary>Metres by which somebody may stand nearer to the middle or farther away.</summary>
    const float DEVIATION_FROM_SPAWN_POINT = 0.2f;

    const float MAX_RANDOM_DEVIATION_ANGLE = 20; // degrees

    /// <summary>The first two stand opposite each other, the next two at right angles to them.</summary>
    /// <param name="groupAngle">Degrees.</param>
    public static void GetSpawnPosition(
        int indexInGroup,
        int groupAngle,
        Vector3 middle,
        uint baseSeed,
        out Vector3 position,
        out Quaternion rotation)
    {
        var deviation = new XorShift(baseSeed).NextFloat(-MAX_RANDOM_DEVIATION_ANGLE, MAX_RANDOM_DEVIATION_ANGLE);
        var angle = deviation + groupAngle - (indexInGroup / 2 % 2 == 0 ? 0 : 90);
        float side = indexInGroup % 2 == 0 ? 1 : -1;
        var distanceDraw = new XorShift(MathUtilMethods.ModifySeed(baseSeed, (int)MathF.Floor(deviation)));
        var distance = DISTANCE_FROM_SPAWN_POINT + distanceDraw.NextFloat(-DEVIATION_FROM_SPAWN_POINT, DEVIATION_FROM_SPAWN_POINT);
        var offset = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(angle)) * (side * distance);
        position = middle + offset;
        rotation = MathUtilMethods.LookRotationSafe(-Vector3.Normalize(offset));
    }
}
