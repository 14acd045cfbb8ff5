namespace Streethaul.Entities;

// The runtime's own places in the frame. Whoever builds on it puts groups before, between and into these.

/// <summary>Runs once for every fixed step that is due, around the solver.</summary>
[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsAfter<BeginSimulation>]
public sealed class FixedStepSimulationSystemGroup : SystemGroup;

/// <summary>The physics step of entities that have bodies.</summary>
[RunsIn<FixedStepSimulationSystemGroup>]
public sealed class PhysicsSystemGroup : SystemGroup;

[RunsIn<SimulationSystemGroup>(OrderLast = true)]
[RunsBefore<EndSimulation>]
public sealed class LateSimulationSystemGroup : SystemGroup;
