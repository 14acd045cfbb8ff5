namespace Streethaul.Sim.Npc;

/// <summary>Finds the point where a ray from the camera meets the ground or a collider.</summary>
static class SurfacePoint
{
    const float Farthest = 10_000; // metres; at greater distances the point gets inexact

    /// <summary>Intersects the ray with the plane at height 0. Returns false if the plane isn't ahead of the camera.</summary>
    public static bool OnPlane(Ray ray, out Vector3 point)
    {
        var distance = -ray.Origin.Y / ray.Direction.Y;
        var isMet = float.IsFinite(distance) && distance > 0;
        point = isMet ? ray.At(distance) : default;
        return isMet;
    }

    public static bool OnCollider(PhysicsWorld physics, Ray ray, int layerMask, out Vector3 point)
    {
        var isMet = physics.Raycast(
            ray.Origin,
            ray.Direction,
            Farthest,
            out var hit,
            c => !c.IsTrigger && (layerMask & 1 << c.Object.Layer) != 0);
        point = hit.Point;
        return isMet;
    }
}
