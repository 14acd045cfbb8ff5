namespace Streethaul.Sim.Pedestrians;

/// <summary>How long people rest at a node, in seconds.</summary>
public struct NodeIdleComponent
{
    public float MinIdleTime;
    public float MaxIdleTime;
}

/// <summary>A road path that leads over the crossing at a node. People who find no light there look out for the cars on it.</summary>
public record struct NodeCrosswalkRelatedPathElement(int PathIndex);
