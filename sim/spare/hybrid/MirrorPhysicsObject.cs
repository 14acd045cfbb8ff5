namespace Streethaul.Sim.Hybrid;

/// <summary>On a scene object that represents a node for the physics: the hash of that node.</summary>
public sealed class MirrorPhysicsObject : SceneComponent
{
    public int SourceNodeHash { get; set; }
}
