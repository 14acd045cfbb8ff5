using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Since when a car has been in some trouble.</summary>
/// <param name="Begun">When the trouble began.</param>
/// <param name="Since">When it last got better.</param>
/// <param name="Seen">When the car was last found in it.</param>
/// <param name="Tried">When it was last tried to help.</param>
/// <param name="Place">Where the car was when the trouble last got better.</param>
/// <param name="Metres">Metres to where the car, or somebody who wants it, would have to be; 0 if that doesn't matter.</param>
/// <param name="Nearest">The same when the trouble last got better.</param>
readonly record struct Trouble(double Begun, double Since, double Seen, double Tried, Vector3 Place, float Metres, float Nearest);

/// <summary>What helps in one kind of trouble that keeps cars from getting on. It remembers since when each car has been in it.</summary>
/// <param name="after">Seconds for which the trouble has to last.</param>
/// <param name="checksEvery">Seconds.</param>
abstract class Remedy(EntityWorld world, double after, double checksEvery = 0.5)
{
    /// <summary>Metres that count as getting on.</summary>
    protected const float Progress = 0.3f;

    readonly Dictionary<Entity, Trouble> troubles = [];
    IntervalTimer checks = new(checksEvery);

    protected EntityWorld World => world;
    protected EntityManager Entities => world.Entities;
    protected double After => after;

    /// <summary>Seconds for which a car may not be found in this trouble without its time beginning anew.</summary>
    protected virtual double LongestPause => 0;

    /// <summary>Seconds until the next try if the car can't be helped.</summary>
    protected virtual double TriesAgainAfter => 0;

    /// <summary>Notes all cars that are in this trouble now.</summary>
    protected abstract void Find(double now);

    /// <summary>Returns true if that ends the trouble.</summary>
    protected abstract bool Help(Entity car, in Trouble trouble);

    /// <summary>Does in each frame what takes longer.</summary>
    internal virtual void Continue() { }

    /// <summary>Whether the car is moved right now, which has nothing to do with its throttle.</summary>
    internal virtual bool IsMoving(Entity car) => false;

    internal void Update(double now)
    {
        Continue();
        if (!checks.TryRestart(now))
            return;
        Find(now);
        foreach (var (car, trouble) in troubles)
            if (now - trouble.Seen > LongestPause || trouble.Seen == now && HasLasted(trouble, now) && TryToHelp(car, trouble))
                troubles.Remove(car);
    }

    bool TryToHelp(Entity car, in Trouble trouble)
    {
        troubles[car] = trouble with { Tried = trouble.Seen };
        return Help(car, trouble);
    }

    /// <summary>Notes that a car is in this trouble.</summary>
    internal Trouble Note(Entity car, double now, float metres = 0, Vector3 place = default)
    {
        var noted = new Trouble(now, now, now, double.NegativeInfinity, place, metres, metres);
        if (troubles.TryGetValue(car, out var before))
            noted = IsBetter(before, noted) ? noted with { Begun = before.Begun } : before with { Seen = now, Metres = metres };
        return troubles[car] = noted;
    }

    protected virtual bool IsBetter(in Trouble before, in Trouble now) => now.Metres < before.Nearest - Progress;

    internal virtual bool HasLasted(in Trouble trouble, double now) =>
        now - trouble.Since >= After && now - trouble.Tried >= TriesAgainAfter;

    internal bool IsFor(Entity car, out Trouble trouble) => troubles.TryGetValue(car, out trouble);

    /// <summary>Whether the car may take this path, and can drive on after it.</summary>
    protected bool LeadsOn(PathGraphSystem.Singleton graph, int path, Entity car) =>
        graph.IsAvailable(path, Entities.Read<TrafficTypeComponent>(car))
        && Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().TryToGetConnectedNode(path) is var end
        && Entities.TryRead(end, out TrafficNodeSettingsComponent node)
        && !node.IsClosed
        && node.TrafficNodeType != TrafficNodeType.Parking;
}
