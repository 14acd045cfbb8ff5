namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Takes records from the pool, or creates them if there is no pool.</summary>
sealed class RecordSource(RuntimeGenerationPool? pool)
{
    public PathData Path() => pool?.PopPath() ?? new PathData();
    public PedestrianNodeData PedestrianNode() => pool?.PopPedestrianNode() ?? new PedestrianNodeData();
    public TrafficNodeData TrafficNode() => pool?.PopTrafficNode() ?? new TrafficNodeData();
    public RuntimeSegmentCustom Segment() => pool?.PopSegment() ?? new RuntimeSegmentCustom();
}
