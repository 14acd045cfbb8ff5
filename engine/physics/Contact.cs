using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A contact with another collider as seen from one side, after a physics step.</summary>
/// <param name="Normal">Points away from the other collider.</param>
/// <param name="RelativeVelocity">
/// The other collider's velocity minus this one's, in metres per second. For a new collision, it is the one from before.
/// </param>
/// <param name="Impulse">Newton seconds in this step, summed over all contact points.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity, float Impulse);
