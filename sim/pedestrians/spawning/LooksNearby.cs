namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Gives each new pedestrian a look that nobody near has. If all are taken, it is the one whose wearer is farthest away. Otherwise twins
/// would stand side by side.
/// </summary>
/// <param name="distance">Metres between two pedestrians from which they may look alike.</param>
sealed class LooksNearby(int count, float distance)
{
    readonly List<(Vector3 Place, int Look)> worn = [];

    /// <summary>For each look, the squared distance to the nearest pedestrian who has it.</summary>
    readonly float[] nearest = new float[count];

    public static LooksNearby Of(Query pedestrians, PedestrianSettings settings)
    {
        var looks = new LooksNearby(settings.MaxSkinIndex, settings.TwinDistance);
        foreach (var chunk in pedestrians)
        {
            var common = chunk.Read<PedestrianCommonSettings>();
            var places = chunk.Read<LocalTransform>();
            foreach (int i in chunk)
                looks.worn.Add((places[i].Position, common[i].SkinIndex));
        }
        return looks;
    }

    public int Choose(Vector3 place, XorShift random)
    {
        Array.Fill(nearest, distance * distance);
        foreach (var (other, look) in worn)
            if (look < count)
                nearest[look] = MathF.Min(nearest[look], Vector3.DistanceSquared(other, place));
        int first = random.NextInt(count), chosen = first;
        for (int i = 1; i < count; i++)
            if (nearest[(first + i) % count] > nearest[chosen])
                chosen = (first + i) % count;
        worn.Add((place, chosen));
        return chosen;
    }
}
