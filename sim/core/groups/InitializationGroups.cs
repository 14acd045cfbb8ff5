namespace Streethaul.Sim;

// These groups run in the first phase of a frame. tests/sim/FrameGroupsTest.cs lists all groups in their order.

/// <summary>The first work on the main thread: destroying and pooling, input, road unloading.</summary>
[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
[RunsBefore<BeginInitialization>]
public sealed class InitGroup : SystemGroup;

/// <summary>Work that needs the entities which are about to be destroyed or pooled.</summary>
[RunsIn<InitGroup>(OrderFirst = true)]
[RunsBefore<DestroyGroup>]
public sealed class BeforeDestroyGroup : SystemGroup;

/// <summary>Destroys entities whose lifetime is over, and returns others to their pools.</summary>
[RunsIn<InitGroup>(OrderFirst = true)]
public sealed class DestroyGroup : SystemGroup;

/// <summary>Systems that only hold shared data. Their order doesn't matter.</summary>
[RunsIn<InitGroup>]
public sealed class DummyGroup : SystemGroup;

[RunsIn<InitializationSystemGroup>(OrderLast = true)]
[RunsBefore<EndInitialization>]
public sealed class LateInitGroup : SystemGroup;

/// <summary>
/// Passes what entities need from scene objects, such as the camera's view, and what scene objects need from entities, such as animations.
/// </summary>
[RunsIn<LateInitGroup>]
public sealed class MainThreadInitGroup : SystemGroup;

[RunsIn<LateInitGroup>]
public sealed class SpawnerGroup : SystemGroup;

/// <summary>Runs once for each fixed step that is due in this frame, before the fixed steps of scene objects.</summary>
[RunsIn<InitializationSystemGroup>(OrderLast = true)]
[RunsAfter<EndInitialization>]
public sealed class BeforeRigvoFixedStepGroup : SystemGroup;
