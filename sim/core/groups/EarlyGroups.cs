namespace Streethaul.Sim;

// These groups run in the simulation phase, before the fixed steps.

[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsBefore<BeginSimulation>]
public sealed class BeginSimulationGroup : SystemGroup;

/// <summary>Prepares the hulls of new cars, and copies the positions of scene objects to their entities.</summary>
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
public sealed class EarlySceneSyncGroup : SystemGroup;

/// <summary>Copies data between scene objects and their entities, in both directions.</summary>
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
[RunsAfter<EarlySceneSyncGroup>]
public sealed class SceneSyncGroup : SystemGroup;

/// <summary>Main-thread work that adds and removes components.</summary>
[RunsIn<BeginSimulationGroup>]
public sealed class StructuralSystemGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderFirst = true)]
public sealed class StructuralInitGroup : SystemGroup;

/// <summary>Handles on the main thread the events that jobs have recorded.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class MainThreadEventGroup : SystemGroup;

/// <summary>Gives cars that have reached a node their next one.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficProcessNodeGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<MainThreadEventGroup>]
public sealed class MainThreadEventPlaybackGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<TrafficProcessNodeGroup>]
[RunsBefore<CleanupGroup>]
public sealed class TrafficAreaSimulationGroup : SystemGroup;

/// <summary>Removes references to destroyed entities, and releases what they had reserved.</summary>
[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<MainThreadEventPlaybackGroup>]
public sealed class CleanupGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<CleanupGroup>]
public sealed class MainThreadLateGroup : SystemGroup;

/// <summary>At start-up, all other systems that run before <see cref="BeginSimulation"/> are moved into this group.</summary>
[CreatedOnRequest]
[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsAfter<BeginSimulationGroup>]
[RunsBefore<BeginSimulation>]
public sealed class BeginPostSimulationGroup : SystemGroup;

[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsAfter<BeginSimulation>]
[RunsBefore<FixedStepSimulationSystemGroup>]
public sealed class EarlySimulationGroup : SystemGroup;

[RunsIn<EarlySimulationGroup>(OrderFirst = true)]
public sealed class PreEarlyJobGroup : SystemGroup;

[RunsIn<PreEarlyJobGroup>(OrderFirst = true)]
public sealed class CullSimulationGroup : SystemGroup;

[RunsIn<PreEarlyJobGroup>(OrderFirst = true)]
public sealed class EarlyEventGroup : SystemGroup;

/// <summary>
/// Enters cars, pedestrians, nodes and paths into spatial hash maps. Systems that search them run later, in this group or in others.
/// </summary>
[RunsIn<PreEarlyJobGroup>]
public sealed class HashMapGroup : SystemGroup;

[RunsIn<EarlySimulationGroup>]
[RunsAfter<PreEarlyJobGroup>]
public sealed class EarlyJobGroup : SystemGroup;

[RunsIn<EarlyJobGroup>]
public sealed class NavSimulationGroup : SystemGroup;
