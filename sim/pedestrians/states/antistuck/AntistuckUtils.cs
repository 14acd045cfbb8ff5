/*
 * Queues the start and end of an escape in a command buffer, because both change a pedestrian's
 * components while the calling systems still loop over their chunks. Both go through the same
 * EscapeLeader instance.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts and ends the escape of pedestrians from a car that touches them.</summary>
public static class AntistuckUtils
{
    public static void ActivateAntistuck(EntityCommandBuffer commandBuffer, Entity entity) => commandBuffer.Run(entity, Begin);

    /// <summary>Starts the escape. If escapes are disabled, the pedestrian turns back instead.</summary>
    public static void ActivateAntistuck(
        EntityCommandBuffer commandBuffer,
        Entity entity,
        AntistuckConfig antistuckConfig,
        ref DestinationComponent destinationComponent)
    {
        if (antistuckConfig.AntistuckEnabled)
            ActivateAntistuck(commandBuffer, entity);
        else
            destinationComponent = destinationComponent.SwapBack();
    }

    public static ComponentType[] GetAntistuckSet() =>
    [
        ComponentType.Of<AntistuckActivateTag>(), ComponentType.Of<AntistuckDestinationComponent>(),
        ComponentType.Of<AntistuckDeactivateTag>(), ComponentType.Of<CustomMovementTag>(),
    ];

    public static void RemoveAntistuck(EntityCommandBuffer commandBuffer, Entity entity) =>
        commandBuffer.LetGo(entity, EscapeLeader.Instance);

    static void Begin(EntityManager entities, Entity entity)
    {
        // Without the handover no part of the escape is added.
        if (!Leader.HandOver(entities, entity, EscapeLeader.Instance))
            return;
        entities.Add<AntistuckActivateTag>(entity);
        // BeginTimestamp starts at 0, by which AntistuckTargetSystem knows the first part and sets
        // the present time; later parts keep that time.
        entities.Add(entity, default(AntistuckDestinationComponent));
        // Disabled at first, since AntistuckTargetSystem plans only while this tag is off.
        entities.AddDisabled<AntistuckDeactivateTag>(entity);
    }
}
