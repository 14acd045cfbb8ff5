namespace Streethaul.Sim.Traffic;

/// <summary>Since when a car has been in some trouble.</summary>
/// <param name="Begun">When the trouble began.</param>
/// <param name="Since">When it last got better.</param>
/// <param name="Seen">When the car was last found in it.</param>
/// <param name="Metres">Metres to where the car, or somebody who wants it, would have to be; 0 if that doesn't matter.</param>
/// <param name="Nearest">The same when the trouble last got better.</param>
readonly record struct Trouble(double Begun, double Since, double Seen, float Metres, float Nearest);

/// <summary>What helps in one kind of trouble that keeps cars from getting on. It remembers since when each car has been in it.</summary>
abstract class Remedy(EntityWorld world)
{
    /// <summary>Metres that count as getting on.</summary>
    protected const float Progress = 0.3f;

    readonly Dictionary<Entity, Trouble> troubles = [];

    protected EntityWorld World => world;
    protected EntityManager Entities => world.Entities;

    /// <summary>Seconds for which the trouble has to last.</summary>
    internal abstract double After { get; }

    /// <summary>Seconds for which a car may not be found in this trouble without its time beginning anew.</summary>
    protected virtual double LongestPause => 0;

    /// <summary>Notes all cars that are in this trouble now.</summary>
    protected abstract void Find(double now);

    /// <summary>Returns false if the car can't be helped yet.</summary>
    protected abstract bool Help(Entity car, in Trouble trouble);

    /// <summary>Does in each frame what takes longer.</summary>
    internal virtual void Continue() { }

    internal void Update(double now)
    {
        Find(now);
        foreach (var (car, trouble) in troubles)
            if (now - trouble.Seen > LongestPause || trouble.Seen == now && HasLasted(trouble, now) && Help(car, trouble))
                troubles.Remove(car);
    }

    /// <summary>Notes that a car is in this trouble.</summary>
    internal Trouble Note(Entity car, double now, float metres = 0)
    {
        if (!troubles.TryGetValue(car, out var trouble))
            trouble = new Trouble(now, now, now, metres, metres);
        if (IsBetter(trouble, metres))
            trouble = trouble with { Since = now, Nearest = metres };
        return troubles[car] = trouble with { Seen = now, Metres = metres };
    }

    protected virtual bool IsBetter(in Trouble before, float metres) => metres < before.Nearest - Progress;

    internal virtual bool HasLasted(in Trouble trouble, double now) => now - trouble.Since >= After;

    internal bool IsFor(Entity car, out Trouble trouble) => troubles.TryGetValue(car, out trouble);
}
