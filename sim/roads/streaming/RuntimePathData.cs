namespace Streethaul.Sim.Roads;

/// <summary>The traffic nodes at the two ends of a path; none while a node isn't there, because its section isn't loaded.</summary>
public record struct RuntimePathData
{
    public Entity SourceNode;
    public Entity ConnectedNode;
}
