namespace Streethaul.Sim;

/// <summary>The entity is destroyed when the world's clock reaches the stamp.</summary>
public struct LifeTimeComponent
{
    /// <summary>Seconds on the world's clock.</summary>
    public float DestroyTimeStamp;
}
