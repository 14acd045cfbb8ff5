namespace Streethaul.Sim;

// These groups run in the simulation phase after the fixed steps, and in the presentation phase.

[RunsIn<SimulationSystemGroup>]
[RunsBefore<TransformSystemGroup>]
public sealed class BeforeTransformGroup : SystemGroup;

[RunsIn<SimulationSystemGroup>]
[RunsAfter<TransformSystemGroup>]
public sealed class SimulationGroup : SystemGroup;

/// <summary>Decides what cars do: obstacles, approach to nodes, lanes, routes.</summary>
[RunsIn<SimulationGroup>]
public sealed class TrafficSimulationGroup : SystemGroup;

/// <summary>Turns the cars' decisions into throttle, steering and handbrake.</summary>
[RunsIn<SimulationGroup>]
[RunsAfter<TrafficSimulationGroup>]
public sealed class TrafficInputGroup : SystemGroup;

[RunsIn<SimulationGroup>]
[RunsAfter<TrafficInputGroup>]
public sealed class CarSimulationGroup : SystemGroup;

[RunsIn<LateSimulationSystemGroup>]
public sealed class LateSimulationGroup : SystemGroup;

/// <summary>
/// Checks how far each vehicle has come on its path, sets its next waypoint, and records events for the start of the next frame.
/// </summary>
[RunsIn<LateSimulationGroup>]
public sealed class TrafficLateSimulationGroup : SystemGroup;

[RunsIn<LateSimulationGroup>(OrderLast = true)]
public sealed class LateEventGroup : SystemGroup;

[RunsIn<PresentationSystemGroup>(OrderFirst = true)]
[RunsBefore<BeginPresentation>]
public sealed class BeginPresentationGroup : SystemGroup;
