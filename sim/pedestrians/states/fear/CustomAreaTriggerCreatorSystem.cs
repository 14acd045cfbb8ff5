namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Creates areas that frighten pedestrians for a short time, for example where shots
/// are fired. A repeated request at the same place reuses the existing area.
/// </summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>]
public sealed class CustomAreaTriggerCreatorSystem : SimpleSystemBase
{
    const float SHOOTING_TRIGGER_LIFE_TIME = 2; // seconds
    const float SHOOTING_TRIGGER_SQ_DISTANCE = 12 * 12; // square metres
    const float UpdateTriggerDistanceSQ = 0.2f * 0.2f; // square metres
    const float CellRadius = 1; // metres

    struct EntityData
    {
        public Entity Entity;
        public Vector3 Position;
        public double DisableTime;
    }

    readonly Dictionary<int, EntityData> data = [];

    /// <param name="distance">Radius in metres; 0 for 12.</param>
    /// <param name="duration">Seconds; 0 for 2.</param>
    /// <param name="autoLifetimeRegister">If false, a new area stays until the caller destroys it.</param>
    public static Entity CreateScaryTriggerStatic(
        Vector3 position,
        float distance = 0,
        float duration = 0,
        bool autoLifetimeRegister = true,
        TriggerAreaType triggerAreaType = TriggerAreaType.FearPointTrigger) =>
        GetOrCreateSystem().CreateAreaTrigger(position, distance, duration, autoLifetimeRegister, triggerAreaType);

    public static CustomAreaTriggerCreatorSystem GetOrCreateSystem() =>
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<CustomAreaTriggerCreatorSystem>(ignoreDuplicate: true);

    public Entity CreateAreaTrigger(Vector3 position, float distance = 0, float duration = 0, bool autoLifetimeRegister = true,
        TriggerAreaType triggerAreaType = TriggerAreaType.FearPointTrigger)
    {
        var key = HashMapHelper.GetHashMapPosition(position, CellRadius);
        // Whoever has asked for an area may also remove it.
        var isKnown = data.TryGetValue(key, out var trigger) && Entities.Has<TriggerComponent>(trigger.Entity);
        var stays = isKnown && Vector3.DistanceSquared(trigger.Position, position) < UpdateTriggerDistanceSQ;
        if (!isKnown)
            trigger.Entity = Entities.Create(ComponentType.Of<TriggerComponent>());
        if (!stays)
        {
            trigger.Position = position;
            Entities.Write<TriggerComponent>(trigger.Entity) = new TriggerComponent
            {
                Position = position,
                TriggerDistanceSQ = distance == 0 ? SHOOTING_TRIGGER_SQ_DISTANCE : distance * distance,
                TriggerAreaType = triggerAreaType,
            };
        }
        trigger.DisableTime = World.Time.ElapsedTime + (duration == 0 ? SHOOTING_TRIGGER_LIFE_TIME : duration);
        if (isKnown || autoLifetimeRegister)
            data[key] = trigger;
        return trigger.Entity;
    }

    protected override void OnUpdate()
    {
        foreach (var (key, trigger) in data)
        {
            if (World.Time.ElapsedTime < trigger.DisableTime)
                continue;
            Entities.Destroy(trigger.Entity);
            data.Remove(key);
        }
    }
}
