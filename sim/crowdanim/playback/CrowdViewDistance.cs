namespace Streethaul.Sim.CrowdAnim;

/// <summary>Distance from the cull point up to which pedestrians are drawn. Without this component, all with a skin are drawn.</summary>
public readonly record struct CrowdViewDistance(float Distance)
{
    /// <summary>Pedestrians grow to full size over the last metres of the distance, so that they don't pop up.</summary>
    const float GrowingDistance = 30;

    public static CrowdViewDistance Unlimited => new(float.PositiveInfinity);

    public float SizeAt(float distance) => Math.Clamp((Distance - distance) / GrowingDistance, 0, 1);
}
