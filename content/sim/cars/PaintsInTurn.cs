namespace Streethaul.Content;

/// <summary>
/// Chooses the paint of each new car so that all paints of its kind are used equally often. Only few cars of a kind are near the player,
/// and they are always the same ones: with paints by chance alone, a whole drive could be full of yellow cars.
/// </summary>
sealed class PaintsInTurn
{
    readonly Dictionary<VehicleModel, int[]> timesUsed = [];

    public static PropertyBlock Next(Host host, CarKind kind) => host.ServiceOrNew<PaintsInTurn>().Next(kind, host.Random);

    PropertyBlock Next(CarKind kind, Random random)
    {
        if (!timesUsed.TryGetValue(kind.Model, out var used))
            timesUsed[kind.Model] = used = new int[kind.Colors.Length];
        var least = used.Min();
        var paint = random.Next(used.Length);
        while (used[paint] > least)
            paint = (paint + 1) % used.Length;
        used[paint]++;
        return kind.PaintFor(paint);
    }
}
