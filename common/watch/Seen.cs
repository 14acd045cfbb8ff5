using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>A person or vehicle at one moment. It has only what an onlooker sees, and nothing that the simulation knows about it.</summary>
/// <param name="Place">The middle of the feet or wheels. For a person on the ground, the hips.</param>
/// <param name="Extents">Half the size.</param>
readonly record struct Seen(Entity Who, Vector3 Place, Quaternion Rotation, Vector3 Extents)
{
    /// <summary>
    /// Each side of a box is moved inwards by this many metres, so that people and vehicles that only touch don't count as overlapping.
    /// </summary>
    const float Shrunk = 0.15f;

    public bool IsCar { get; init; }

    /// <summary>
    /// Whether nobody expects this one to move on: a vehicle at a parking place, one that the player controls, or a person who sits or
    /// lies.
    /// </summary>
    public bool Rests { get; init; }

    /// <summary>Whether this person was knocked down and hasn't got up yet, or never will.</summary>
    public bool Lies { get; init; }

    /// <summary>Whether one sees why this person stands: he talks to somebody, or queues at a stop.</summary>
    public bool HasReasonToStand { get; init; }

    /// <summary>Whether this person waits at a stop for a bus, tram or train.</summary>
    public bool WaitsAtStop { get; init; }

    /// <summary>Whether this is a bus, tram or train that lets people in and out at stops.</summary>
    public bool IsBus { get; init; }

    /// <summary>The vehicle to which this wagon or trailer belongs. A vehicle belongs to itself, and a person to none.</summary>
    public Entity Vehicle { get; init; }

    /// <summary>The line at which this car has to stop when its light is red, until the middle of the car is past it.</summary>
    public StopLineAhead? StopLine { get; init; }

    /// <summary>Metres by which this car is to the right of the line along the middle of its lane, or null if it is on no lane.</summary>
    public float? BesideLane { get; init; }

    public string Name => IsCar ? "a car" : "a person";

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => new(Forward.Z, 0, -Forward.X);
    public Vector3 Front => Place + Forward * Extents.Z;
    public Vector3 Middle => Place + Vector3.UnitY * Extents.Y;

    /// <summary>
    /// Whether the boxes of the two overlap. Seen from above, they don't if they are separated along one of their four axes.
    /// </summary>
    public bool Overlaps(in Seen other) =>
        Vector3.Distance(Place, other.Place) < Extents.Length() + other.Extents.Length()
        && MathF.Abs(Place.Y - other.Place.Y) < Extents.Y + other.Extents.Y
        && !IsSeparate(Forward, other)
        && !IsSeparate(Right, other)
        && !IsSeparate(other.Forward, other)
        && !IsSeparate(other.Right, other);

    bool IsSeparate(Vector3 axis, in Seen other) => MathF.Abs(Vector3.Dot(other.Place - Place, axis)) > Reach(axis) + other.Reach(axis);

    float Reach(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(Forward, axis)) * (Extents.Z - Shrunk) + MathF.Abs(Vector3.Dot(Right, axis)) * (Extents.X - Shrunk);
}
