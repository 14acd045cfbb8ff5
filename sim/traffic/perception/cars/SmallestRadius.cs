namespace Streethaul.Sim.Traffic;

/// <summary>The radius of the tightest bend that a vehicle can take, in metres.</summary>
static class SmallestRadius
{
    const float OfCars = 4;
    const float OfCarsBackwards = 5;

    /// <summary>Share of its length that a long vehicle needs.</summary>
    const float ShareOfLength = 0.8f;

    /// <param name="extents">Half the car's size.</param>
    internal static float Forwards(Vector3 extents) => Of(extents, OfCars);

    internal static float Backwards(Vector3 extents) => Of(extents, OfCarsBackwards);

    static float Of(Vector3 extents, float ofCars) => MathF.Max(ofCars, 2 * extents.Z * ShareOfLength);
}
