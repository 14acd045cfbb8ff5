namespace Streethaul.Sim.Roads;

/// <summary>
/// The traffic nodes at both ends of a path. A node is none while its section isn't loaded. The second one is also none if the path leads
/// nowhere.
/// </summary>
public record struct RuntimePathData
{
    public Entity SourceNode;
    public Entity ConnectedNode;
}
