/*
 * Carries lane, type, one-way and crosswalk values from one traffic node to another: the
 * constructor copies them, so later changes to the source don't show here, and InstallSettings
 * writes them to the target.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The settings of a new traffic node. They can be copied from another one.</summary>
public sealed class TempNodeSettings
{
    public int LaneCount = 1;
    public float LaneWidth = 4;
    public TrafficNodeType TrafficNodeType;
    public bool IsOneWay;
    public bool IsEndOfOneWay;
    public bool HasPedestrianNodes = true;
    public bool HasCrosswalk = true;
    public bool LockAutoPathCreation;

    public TempNodeSettings() { }

    public TempNodeSettings(TrafficNode source, bool hasPedestrianNodes)
    {
        LaneCount = source.LaneCount;
        LaneWidth = source.LaneWidth;
        TrafficNodeType = source.TrafficNodeType;
        IsOneWay = source.IsOneWay;
        IsEndOfOneWay = source.IsEndOfOneWay;
        // The only value not read from the source; the caller has to supply it.
        HasPedestrianNodes = hasPedestrianNodes;
        HasCrosswalk = source.HasCrosswalk;
        LockAutoPathCreation = source.LockPathAutoCreation;
    }

    /// <summary>
    /// Overwrites the node's values but leaves out HasPedestrianNodes, which the caller must read
    /// and apply itself. LaneCountType and ExternalLaneCount aren't carried either, so the node
    /// keeps its own.
    /// </summary>
    public void InstallSettings(TrafficNode node)
    {
        node.LaneCount = LaneCount;
        node.LaneWidth = LaneWidth;
        node.TrafficNodeType = TrafficNodeType;
        node.IsOneWay = IsOneWay;
        node.IsEndOfOneWay = IsEndOfOneWay;
        node.HasCrosswalk = HasCrosswalk;
        node.LockPathAutoCreation = LockAutoPathCreation;
    }
}
