namespace Streethaul.Sim.Pedestrians;

/// <summary>Takes somebody whom a car touches out of the usual movement, and gives him back to it.</summary>
public static class AntistuckUtils
{
    public static void ActivateAntistuck(EntityCommandBuffer commandBuffer, Entity entity)
    {
        commandBuffer.Add<AntistuckActivateTag>(entity);
        commandBuffer.Add(entity, default(AntistuckDestinationComponent));
        commandBuffer.Add<AntistuckDeactivateTag>(entity);
        commandBuffer.SetEnabled<AntistuckDeactivateTag>(entity, false);
        commandBuffer.SetEnabled<CustomMovementTag>(entity, true);
    }

    /// <summary>In a city without such escapes he turns back.</summary>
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

    public static void RemoveAntistuck(EntityCommandBuffer commandBuffer, Entity entity)
    {
        commandBuffer.Remove<AntistuckActivateTag>(entity);
        commandBuffer.Remove<AntistuckDestinationComponent>(entity);
        commandBuffer.Remove<AntistuckDeactivateTag>(entity);
        commandBuffer.SetEnabled<CustomMovementTag>(entity, false);
    }
}
