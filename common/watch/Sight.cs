using System.Numerics;

namespace Streethaul.Common;

/// <summary>What an onlooker sees of a town at one moment. Rules know nothing else, so tests can show them any moment.</summary>
abstract class Sight
{
    public double Seconds { get; protected set; }

    /// <summary>All people and vehicles, also those out of view.</summary>
    public List<Seen> All { get; } = [];

    /// <summary>Whether this one is in view, near enough to be noticed, and not behind a house.</summary>
    public abstract bool Shows(in Seen one);

    /// <summary>Whether people may appear and vanish here, because there is a door, a stop or a vehicle.</summary>
    public abstract bool HasDoorAt(Vector3 place);

    /// <summary>Whether the legs of this person move.</summary>
    public abstract bool MovesLegs(in Seen person);

    /// <summary>
    /// Returns how a wheel of this car is turned in relation to the car, or null if the car has no visible wheels, or isn't near enough.
    /// </summary>
    public abstract Quaternion? WheelOf(in Seen car);

    /// <summary>Returns the height of the ground that is nearest to this place, or null if there is none within some metres.</summary>
    public abstract float? GroundAt(Vector3 place);
}
