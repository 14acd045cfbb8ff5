namespace Streethaul.Sim;

/// <summary>A system that runs on the main thread and changes entities directly.</summary>
public abstract class SimpleSystemBase : EntitySystem;

/// <summary>
/// A system whose recorded changes are made at one point of the frame. Loops are done when they return, so nothing has to be registered.
/// </summary>
public abstract class CommandBufferSystemBase<TPoint> : SimpleSystemBase where TPoint : CommandBufferSystem
{
    protected TPoint EntityCommandBufferSystem { get; set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        EntityCommandBufferSystem = World.GetOrCreate<TPoint>();
    }

    protected EntityCommandBuffer GetCommandBuffer() => EntityCommandBufferSystem.Commands;
}

public abstract class BeginInitSystemBase : CommandBufferSystemBase<BeginInitialization>;
public abstract class EndInitSystemBase : CommandBufferSystemBase<EndInitialization>;
public abstract class BeginSimulationSystemBase : CommandBufferSystemBase<BeginSimulation>;
public abstract class EndSimulationSystemBase : CommandBufferSystemBase<EndSimulation>;
public abstract class BeginPresentationSystemBase : CommandBufferSystemBase<BeginPresentation>;
