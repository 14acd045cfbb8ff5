namespace Streethaul.Sim.Traffic;

/// <summary>The first hard contact of two bodies that keep touching.</summary>
public struct CollisionData
{
    public Vector3 Position;

    /// <summary>Newton seconds.</summary>
    public float Impulse;

    /// <summary>Simulation time of the last hard contact, in seconds.</summary>
    public float ActivateTime;
}

/// <summary>Remembers recent contacts for a moment, so that two cars that scrape along each other count as one crash.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class CarContactCollectorSystem : EntitySystem
{
    /// <summary>Seconds after which a contact is forgotten.</summary>
    public const float CollisionFrequency = 0.1f;

    public struct Singleton
    {
        public Dictionary<EntityPair, CollisionData> ContactHashMap;
    }

    readonly Dictionary<EntityPair, CollisionData> contacts = new(128);

    protected override void OnCreate() => Entities.Add(Entities.Create(), new Singleton { ContactHashMap = contacts });

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var (pair, contact) in contacts)
            if (now - contact.ActivateTime >= CollisionFrequency)
                contacts.Remove(pair);
    }
}
