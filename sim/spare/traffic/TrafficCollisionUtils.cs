namespace Streethaul.Sim.Traffic;

public static class TrafficCollisionUtils
{
    /// <summary>Makes a car stand because of a collision that begins now.</summary>
    public static void AddCollisionState(EntityCommandBuffer commandBuffer, Entity entity, ref CarCollisionComponent carCollisionComponent,
        ref TrafficStateComponent trafficStateComponent, float elapsedTime)
    {
        if (trafficStateComponent.AddIdleState<TrafficCollidedTag>(commandBuffer, entity, TrafficIdleState.Collided))
            carCollisionComponent.CollisionTime = elapsedTime;
    }
}
