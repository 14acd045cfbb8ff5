namespace Streethaul.Sim.Roads;

/// <summary>Marks a node that represents a node of another section of the city.</summary>
public sealed class MirrorNode : SceneComponent
{
    public int SourceNodeHash { get; set; }
}
