using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A collision as reported to one component, after the physics step in which it happened.</summary>
/// <param name="Normal">Points away from the other collider.</param>
/// <param name="RelativeVelocity">The other collider's velocity minus this one's before the collision, in metres per second.</param>
/// <param name="Impulse">Newton seconds, summed over all contact points of the first step.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity, float Impulse);
