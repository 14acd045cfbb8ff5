namespace Streethaul.Sim;

/// <summary>The base of systems with a command buffer, and of some that change entities directly.</summary>
public abstract class SimpleSystemBase : EntitySystem;

/// <summary>A system whose recorded changes are made at a fixed point of the frame, by the command buffer of that point.</summary>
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
