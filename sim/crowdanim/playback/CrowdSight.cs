namespace Streethaul.Sim.CrowdAnim;

/// <summary>How far from the cull point people are drawn. Without one, everybody with a skin is.</summary>
public readonly record struct CrowdSight(float Distance)
{
    /// <summary>Over the last metres people grow from nothing, so that none pops up.</summary>
    const float GrowingDistance = 30;

    public static CrowdSight Unlimited => new(float.PositiveInfinity);

    public float SizeAt(float distance) => Math.Clamp((Distance - distance) / GrowingDistance, 0, 1);
}
