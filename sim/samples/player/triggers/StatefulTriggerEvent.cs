namespace Streethaul.Sim.Samples;

public enum StatefulEventState
{
    /// <summary>They have just come together.</summary>
    Enter = 0,
    Stay = 1,

    /// <summary>They have just parted.</summary>
    Exit = 2,
}

/// <summary>In a buffer on whoever wants to know which triggers he is in: one for each, of the last fixed step.</summary>
public record struct StatefulTriggerEvent(Entity EntityA, Entity EntityB, StatefulEventState State)
{
    public readonly Entity GetOtherEntity(Entity entity) => entity == EntityA ? EntityB : EntityA;
}
