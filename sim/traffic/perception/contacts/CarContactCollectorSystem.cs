namespace Streethaul.Sim.Traffic;

/// <summary>The first hard touch of two bodies that keep touching.</summary>
public struct CollisionData
{
    public Vector3 Position;

    /// <summary>Newton seconds.</summary>
    public float Impulse;

    /// <summary>When they last touched hard, in seconds.</summary>
    public float ActivateTime;
}

/// <summary>Remembers for a moment who has hit whom, so that two cars that grind along each other crash but once.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class CarContactCollectorSystem : EntitySystem
{
    /// <summary>Seconds.</summary>
    public const float CollisionFrequency = 0.1f;

    public struct Singleton
    {
        public Dictionary<EntityPair, CollisionData> ContactHashMap;
    }

    readonly Dictionary<EntityPair, CollisionData> contacts = new(128);

    protected override void OnCreate() => Entities.Add(Entities.Create(), new Singleton { ContactHashMap = contacts });

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        foreach (var (pair, contact) in contacts)
            if (now - contact.ActivateTime >= CollisionFrequency)
                contacts.Remove(pair);
    }
}
