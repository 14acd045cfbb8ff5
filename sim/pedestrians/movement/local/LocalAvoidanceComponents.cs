namespace Streethaul.Sim.Pedestrians;

/// <summary>Walks round cars by the corners of a rectangle that he lays round them.</summary>
public struct LocalAvoidanceAgentTag;

/// <summary>Enabled while somebody is on such a detour.</summary>
public struct PathLocalAvoidanceEnabledTag;

/// <summary>The corners still ahead, in the order in which they are walked to.</summary>
public record struct PathPointAvoidanceElement(Vector3 Point);
