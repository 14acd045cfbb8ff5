namespace Streethaul.Sim.Samples;

public enum StatefulEventState
{
    /// <summary>The entity has entered the trigger in the last fixed step.</summary>
    Enter = 0,
    Stay = 1,

    /// <summary>The entity has left the trigger in the last fixed step.</summary>
    Exit = 2,
}

/// <summary>
/// An entity in a trigger. Entities with a buffer of this type get an entry for each trigger, updated in every fixed step.
/// </summary>
public record struct StatefulTriggerEvent(Entity EntityA, Entity EntityB, StatefulEventState State)
{
    public readonly Entity GetOtherEntity(Entity entity) => entity == EntityA ? EntityB : EntityA;
}
