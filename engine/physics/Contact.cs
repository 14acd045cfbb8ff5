using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What one component learns of a hit, after the physics step that solved it.</summary>
/// <param name="Normal">Points away from the other collider.</param>
/// <param name="RelativeVelocity">The other's velocity minus this one's before the hit, metres a second.</param>
/// <param name="Impulse">Newton seconds over all points of the first step.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity, float Impulse);
