using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Tests;

/// <summary>Lets the rules see a town that a test makes up. Everything is in view, and the ground is flat.</summary>
sealed class ShownMoments : Sight
{
    /// <summary>People may appear and vanish only here.</summary>
    public static readonly Vector3 Door = new(50, 0, 0);

    const float WheelRadius = 0.33f;

    static readonly Entity who = new(1, 1);

    readonly HashSet<Entity> standing = [];
    bool turnsWheels;

    public static Seen Person(Vector3 place) => new(who, place, Quaternion.Identity, new(0.3f, 0.9f, 0.3f));

    public static Seen Car(Vector3 place, float degrees = 0) =>
        new(who, place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180), new(0.9f, 0.7f, 2.1f))
        {
            IsCar = true,
            Vehicle = who,
        };

    /// <summary>Returns the kinds of faults that the rules find in all moments.</summary>
    /// <param name="town">Returns the people and cars that are there after this many seconds.</param>
    /// <param name="movesLegs">Returns whether people move their legs after this many seconds.</param>
    /// <param name="turnsWheels">Whether the wheels of cars turn when they drive.</param>
    public static IReadOnlyCollection<string> Judge(
        SightRule[] rules,
        float seconds,
        Func<float, Seen[]> town,
        Func<float, bool>? movesLegs = null,
        bool turnsWheels = true)
    {
        var sight = new ShownMoments { turnsWheels = turnsWheels };
        var faults = new Faults(() => sight.Seconds, static (_, detail) => detail, static (_, _) => false);
        for (var time = 0f; time < seconds; time += SightRule.SecondsBetween)
        {
            sight.Seconds = time;
            sight.All.Clear();
            sight.All.AddRange(town(time));
            sight.standing.Clear();
            if (movesLegs?.Invoke(time) == false)
                sight.standing.UnionWith(sight.All.Select(static one => one.Who));
            faults.BeginCheck();
            foreach (var rule in rules)
                rule.Check(sight, faults);
        }
        return faults.Kinds;
    }

    public override bool Shows(in Seen one) => true;
    public override bool HasDoorAt(Vector3 place) => Vector3.Distance(place, Door) < 2;
    public override bool MovesLegs(in Seen person) => !standing.Contains(person.Who);

    public override Quaternion? WheelOf(in Seen car) =>
        turnsWheels ? Quaternion.CreateFromAxisAngle(Vector3.UnitX, (car.Place.X + car.Place.Z) / WheelRadius) : Quaternion.Identity;

    public override float? GroundAt(Vector3 place) => 0;
}
