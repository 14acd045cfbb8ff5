namespace Streethaul.Sim;

// These groups run in every fixed step.

/// <summary>Applies forces to vehicles before the physics step.</summary>
[RunsIn<FixedStepSimulationSystemGroup>]
[RunsBefore<PhysicsSystemGroup>]
public sealed class PhysicsSimGroup : SystemGroup;

[RunsIn<PhysicsSystemGroup>]
public sealed class RaycastGroup : SystemGroup;

/// <summary>Handles collisions and triggers.</summary>
[RunsIn<FixedStepSimulationSystemGroup>]
[RunsAfter<PhysicsSystemGroup>]
public sealed class PhysicsTriggerGroup : SystemGroup;

[RunsIn<FixedStepSimulationSystemGroup>]
[RunsAfter<PhysicsTriggerGroup>]
public sealed class FixedStepGroup : SystemGroup;

[RunsIn<FixedStepGroup>]
public sealed class PedestrianFixedSimulationGroup : SystemGroup;

[RunsIn<FixedStepGroup>]
public sealed class TrafficFixedUpdateGroup : SystemGroup;
