namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks pedestrians who walk round a car over the corners of a rectangle that encloses it.</summary>
public struct LocalAvoidanceAgentTag;

/// <summary>Enabled while the pedestrian walks round a car.</summary>
public struct PathLocalAvoidanceEnabledTag;

/// <summary>A corner of the detour that the pedestrian still has to reach. The buffer is in walking order.</summary>
public record struct PathPointAvoidanceElement(Vector3 Point);
