namespace Streethaul.Sim;

// What runs in every fixed step.

/// <summary>Forces on vehicles, before the bodies move.</summary>
[RunsIn<FixedStepSimulationSystemGroup>]
[RunsBefore<PhysicsSystemGroup>]
public sealed class PhysicsSimGroup : SystemGroup;

[RunsIn<PhysicsSystemGroup>]
public sealed class RaycastGroup : SystemGroup;

/// <summary>Answers to collisions and triggers.</summary>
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
