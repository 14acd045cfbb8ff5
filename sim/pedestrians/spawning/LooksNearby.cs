namespace Streethaul.Sim.Pedestrians;

/// <summary>Gives each new pedestrian a look that nobody near has, if there is one. Otherwise twins would stand side by side.</summary>
/// <param name="distance">Metres between two pedestrians from which they may look alike.</param>
sealed class LooksNearby(int count, float distance)
{
    readonly List<(Vector3 Place, int Look)> worn = [];
    readonly bool[] isTaken = new bool[count];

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
        Array.Clear(isTaken);
        foreach (var (other, look) in worn)
            if (look < count && Vector3.DistanceSquared(other, place) < distance * distance)
                isTaken[look] = true;
        int chosen = random.NextInt(count);
        for (int tried = 0; tried < count && isTaken[chosen]; tried++)
            chosen = (chosen + 1) % count;
        worn.Add((place, chosen));
        return chosen;
    }
}
