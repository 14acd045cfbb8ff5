namespace Streethaul.Sim;

/// <summary>The entity is destroyed at this time.</summary>
public struct LifeTimeComponent
{
    /// <summary>World time, in seconds.</summary>
    public float DestroyTimeStamp;
}
