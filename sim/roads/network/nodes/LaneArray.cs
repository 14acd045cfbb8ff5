namespace Streethaul.Sim.Roads;

/// <summary>One lane of a traffic node: the paths that start on it.</summary>
public sealed class LaneArray
{
    public List<Path> paths = [];

    /// <summary>0 until the id is generated.</summary>
    public int UniqueID;
}
