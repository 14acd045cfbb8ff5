using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The first hit of a ray or a moving shape. The normal points back towards its start.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
