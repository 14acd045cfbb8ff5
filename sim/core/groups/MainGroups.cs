namespace Streethaul.Sim;

// The simulation phase after the fixed steps, and presentation.

[RunsIn<SimulationSystemGroup>]
[RunsBefore<TransformSystemGroup>]
public sealed class BeforeTransformGroup : SystemGroup;

[RunsIn<SimulationSystemGroup>]
[RunsAfter<TransformSystemGroup>]
public sealed class SimulationGroup : SystemGroup;

/// <summary>What traffic decides: obstacles, approach, lanes, ways.</summary>
[RunsIn<SimulationGroup>]
public sealed class TrafficSimulationGroup : SystemGroup;

/// <summary>Turns decisions into throttle, steering and handbrake.</summary>
[RunsIn<SimulationGroup>]
[RunsAfter<TrafficSimulationGroup>]
public sealed class TrafficInputGroup : SystemGroup;

[RunsIn<SimulationGroup>]
[RunsAfter<TrafficInputGroup>]
public sealed class CarSimulationGroup : SystemGroup;

[RunsIn<LateSimulationSystemGroup>]
public sealed class LateSimulationGroup : SystemGroup;

/// <summary>Measures how far each vehicle got, and asks for what the next frame's first steps do.</summary>
[RunsIn<LateSimulationGroup>]
public sealed class TrafficLateSimulationGroup : SystemGroup;

[RunsIn<LateSimulationGroup>(OrderLast = true)]
public sealed class LateEventGroup : SystemGroup;

[RunsIn<PresentationSystemGroup>(OrderFirst = true)]
[RunsBefore<BeginPresentation>]
public sealed class BeginPresentationGroup : SystemGroup;
