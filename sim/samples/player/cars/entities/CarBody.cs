namespace Streethaul.Sim.Samples;

/// <summary>The box round a car, for those who stand beside it. Its ends are farther from its middle than its doors.</summary>
readonly record struct CarBody(Vector3 Middle, Vector3 Extents, Quaternion Rotation)
{
    /// <summary>Metres from a place to the nearest point of the box; 0 inside it.</summary>
    public float DistanceTo(Vector3 place)
    {
        var local = Vector3.Transform(place - Middle, Quaternion.Inverse(Rotation));
        return Vector3.Distance(local, Vector3.Clamp(local, -Extents, Extents));
    }
}
