namespace Streethaul.Sim.Samples;

public static class EngineDamageUtils
{
    /// <summary>Index of the first damaged state that applies to this share of lost health; -1 for none.</summary>
    public static int GetDamagedState(float lostShare, EngineStateData[] states) =>
        Array.FindIndex(states, state => state.MinHp <= lostShare && lostShare < state.MaxHp);

    /// <summary>Replaces a car's smoke if its health now belongs to another damaged state.</summary>
    /// <param name="engine">Its CurrentState changes at once, and its RelatedEntity when the command buffer is played back.</param>
    public static void ProcessCarEngineDamage(
        Entity car,
        EntityCommandBuffer commandBuffer,
        ref EngineDamageData engine,
        in LocalTransform transform,
        in HealthComponent health,
        EngineStateSettings settings,
        DynamicBuffer<EngineStateElement> templates)
    {
        var state = GetDamagedState((float)(health.MaxValue - health.Value) / health.MaxValue, settings.Settings);
        if (state == engine.CurrentState)
            return;
        engine.CurrentState = state;
        if (engine.RelatedEntity != Entity.Null)
            PoolEntityUtils.DestroyEntity(commandBuffer, engine.RelatedEntity);
        var template = state == -1 ? Entity.Null : templates[state].Template;
        var smoke = template == Entity.Null ? template : Spawn(car, commandBuffer, engine.SpawnOffset, transform, template);
        commandBuffer.Set(car, engine with { RelatedEntity = smoke });
    }

    static Entity Spawn(Entity car, EntityCommandBuffer commandBuffer, Vector3 offset, in LocalTransform transform, Entity template)
    {
        var smoke = commandBuffer.Instantiate(template);
        commandBuffer.Set(smoke, new EntityTrackerComponent { LinkedEntity = car, HasOffset = true, Offset = offset });
        commandBuffer.Set(
            smoke,
            LocalTransform.At(transform.Position + Vector3.Transform(offset, transform.Rotation), Quaternion.Identity));
        return smoke;
    }
}
