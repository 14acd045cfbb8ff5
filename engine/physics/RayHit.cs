using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What a ray or a moving shape met first. The normal points back towards where it came from.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
