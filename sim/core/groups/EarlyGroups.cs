namespace Streethaul.Sim;

// The simulation phase up to the fixed steps.

[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
[RunsBefore<BeginSimulation>]
public sealed class BeginSimulationGroup : SystemGroup;

/// <summary>First copy from scene objects to entities.</summary>
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
public sealed class EarlySceneSyncGroup : SystemGroup;

/// <summary>Keeps scene objects and entities alike, in both directions.</summary>
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
[RunsAfter<EarlySceneSyncGroup>]
public sealed class SceneSyncGroup : SystemGroup;

/// <summary>Main-thread work that adds and removes components.</summary>
[RunsIn<BeginSimulationGroup>]
public sealed class StructuralSystemGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderFirst = true)]
public sealed class StructuralInitGroup : SystemGroup;

/// <summary>The main thread's answers to what jobs have asked for.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class MainThreadEventGroup : SystemGroup;

/// <summary>Cars that reached a node get their next one here.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class TrafficProcessNodeGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<MainThreadEventGroup>]
public sealed class MainThreadEventPlaybackGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<TrafficProcessNodeGroup>]
[RunsBefore<CleanupGroup>]
public sealed class TrafficAreaSimulationGroup : SystemGroup;

/// <summary>Drops references to entities that are gone.</summary>
[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<MainThreadEventPlaybackGroup>]
public sealed class CleanupGroup : SystemGroup;

[RunsIn<StructuralSystemGroup>(OrderLast = true)]
[RunsAfter<CleanupGroup>]
public sealed class MainThreadLateGroup : SystemGroup;

/// <summary>Takes in, at start-up, whatever else ran before the begin-simulation point.</summary>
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

/// <summary>Files cars and people by place, for all who look around later in the frame.</summary>
[RunsIn<PreEarlyJobGroup>]
public sealed class HashMapGroup : SystemGroup;

[RunsIn<EarlySimulationGroup>]
[RunsAfter<PreEarlyJobGroup>]
public sealed class EarlyJobGroup : SystemGroup;

[RunsIn<EarlyJobGroup>]
public sealed class NavSimulationGroup : SystemGroup;
