namespace Streethaul.Sim.Pedestrians;

/// <summary>How long pedestrians rest at a node or wait at a stop, in seconds.</summary>
public struct NodeIdleComponent
{
    public float MinIdleTime;
    public float MaxIdleTime;
}

/// <summary>A road path over the crosswalk at a node. Without lights, pedestrians look out for the cars on it.</summary>
public record struct NodeCrosswalkRelatedPathElement(int PathIndex);
