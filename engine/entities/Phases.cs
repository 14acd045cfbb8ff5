namespace Streethaul.Entities;

// The engine's groups within SimulationSystemGroup. Other systems and groups are added before, between and inside them.

/// <summary>Runs once for every fixed step of the frame: some of its systems before the physics solver, the others after it.</summary>
[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsAfter<BeginSimulation>]
public sealed class FixedStepSimulationSystemGroup : SystemGroup;

/// <summary>The physics step for entities that have bodies.</summary>
[RunsIn<FixedStepSimulationSystemGroup>]
public sealed class PhysicsSystemGroup : SystemGroup;

[RunsIn<SimulationSystemGroup>(OrderLast = true)]
[RunsBefore<EndSimulation>]
public sealed class LateSimulationSystemGroup : SystemGroup;
