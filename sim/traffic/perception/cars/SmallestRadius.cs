namespace Streethaul.Sim.Traffic;

/// <summary>The radius of the tightest bend that a car can take: in metres, and for long vehicles as a share of their length.</summary>
static class SmallestRadius
{
    const float OfCars = 4, OfCarsBackwards = 5, OfLength = 0.8f;

    /// <param name="extents">Half the car's size.</param>
    internal static float Forwards(Vector3 extents) => Of(extents, OfCars);

    internal static float Backwards(Vector3 extents) => Of(extents, OfCarsBackwards);

    static float Of(Vector3 extents, float ofCars) => MathF.Max(ofCars, 2 * extents.Z * OfLength);
}
