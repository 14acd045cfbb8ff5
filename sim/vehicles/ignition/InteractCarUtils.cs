namespace Streethaul.Sim.Vehicles;

/// <summary>What drivers do with a parked car.</summary>
public static class InteractCarUtils
{
    public static void StopEngine(EntityCommandBuffer commandBuffer, Entity entity, bool removeDriverAfter)
    {
        commandBuffer.SetEnabled<CarCustomEnginePitchTag>(entity, true);
        commandBuffer.SetEnabled<CarEngineProcessTag>(entity, true);
        commandBuffer.Set(entity, StopRequest(removeDriverAfter));
    }

    public static void StopEngine(EntityManager entityManager, Entity entity, bool removeDriverAfter)
    {
        entityManager.SetEnabled<CarCustomEnginePitchTag>(entity, true);
        entityManager.SetEnabled<CarEngineProcessTag>(entity, true);
        entityManager.Write<CarIgnitionRequestData>(entity) = StopRequest(removeDriverAfter);
    }

    static CarIgnitionRequestData StopRequest(bool removeDriverAfter) => new()
    {
        IgnitionRequest = removeDriverAfter ? IgnitionRequest.StopEngine | IgnitionRequest.RemoveDriver : IgnitionRequest.StopEngine,
    };
}
