namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Gives each new pedestrian a look that nobody near has, so that no twins stand side by side. If all looks are taken, he gets the one
/// whose wearer is farthest away.
/// </summary>
sealed class LooksNearby
{
    readonly record struct Wearer(Vector3 Place, int Look);

    readonly List<Wearer> worn = [];

    /// <summary>For each look, the squared distance to the nearest pedestrian who has it.</summary>
    float[] nearest = [];
    float distance;

    /// <summary>Notes who has which look now. Returns null if looks are left to chance.</summary>
    public LooksNearby? Note(Query pedestrians, PedestrianSettings settings)
    {
        if (settings.TwinDistance <= 0 || settings.MaxSkinIndex < 2)
            return null;
        Begin(settings.MaxSkinIndex, settings.TwinDistance);
        foreach (var chunk in pedestrians)
        {
            var common = chunk.Read<PedestrianCommonSettings>();
            var places = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
                worn.Add(new Wearer(places[i].Position, common[i].SkinIndex));
        }
        return this;
    }

    /// <param name="distance">Metres between two pedestrians from which they may look alike.</param>
    public void Begin(int count, float distance)
    {
        worn.Clear();
        if (nearest.Length != count)
            nearest = new float[count];
        this.distance = distance;
    }

    public int Choose(Vector3 place, XorShift random)
    {
        Array.Fill(nearest, distance * distance);
        foreach (var (other, look) in worn)
            if (look < nearest.Length)
                nearest[look] = MathF.Min(nearest[look], Vector3.DistanceSquared(other, place));
        int first = random.NextInt(nearest.Length), chosen = first;
        for (var i = 1; i < nearest.Length; i++)
            if (nearest[(first + i) % nearest.Length] > nearest[chosen])
                chosen = (first + i) % nearest.Length;
        worn.Add(new Wearer(place, chosen));
        return chosen;
    }
}
