using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Finds cars of a scene whose bodies collide.</summary>
sealed class BumpWatch(Host host)
{
    /// <summary>In metres a second. Slower cars only lean on each other.</summary>
    const float Gentle = 1;

    /// <summary>Collisions of the same two cars within this many seconds count as one.</summary>
    const double Bouncing = 5;

    readonly Dictionary<(Entity, Entity), double> last = [];

    /// <summary>Time, position and speed of each collision, and for what each of the two cars was waiting, if for anything.</summary>
    public List<string> Found { get; } = [];

    /// <summary>Call it once a frame, because hulls are created and removed.</summary>
    public void Update()
    {
        foreach (var hull in host.FindAll<CarEntityAdapter>().ToArray())
            if (hull.Get<Bumper>() is null)
                hull.Object.Add<Bumper>(bumper => bumper.Watch = this);
    }

    void Note(Entity car, Entity other, in Contact contact)
    {
        var speed = MathF.Abs(Vector3.Dot(contact.RelativeVelocity, contact.Normal));
        if (speed < Gentle || host.EntityWorld?.Entities is not { } entities || !entities.Exists(car) || !entities.Exists(other))
            return;
        var pair = car.Index < other.Index ? (car, other) : (other, car);
        var now = host.Time.Now;
        var isNew = !last.TryGetValue(pair, out var before) || now - before > Bouncing;
        last[pair] = now;
        if (isNew)
            Found.Add($"{now:0.0} s, {contact.Point:0}, {speed * 3.6f:0} km/h: "
                + $"{ReasonToStand.Of(entities, car)} and {ReasonToStand.Of(entities, other)}");
    }

    sealed class Bumper : SceneComponent
    {
        public BumpWatch? Watch;

        protected internal override void CollisionBegan(Contact contact)
        {
            if (contact.Other.Object.GetInParents<CarEntityAdapter>() is { } other && Get<CarEntityAdapter>() is { } own && other != own)
                Watch?.Note(own.RelatedEntity, other.RelatedEntity, contact);
        }
    }
}
