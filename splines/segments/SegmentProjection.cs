using System.Numerics;

namespace Streethaul.Splines;

public static class SegmentProjection
{
    const float farthest = 10000;

    /// <summary>
    /// Moves the segment down to the surface below it, and rotates it parallel to the surface. Objects on splines don't count as surfaces.
    /// </summary>
    public static void ProjectToSurface(this Segment segment)
    {
        if (!FindGround(segment, out var hit))
            return;
        segment.SetAnchorPosition(hit.Point, Space.World);
        var direction = segment.GetDirection(Space.World);
        direction = (direction - hit.Normal * Vector3.Dot(direction, hit.Normal)).Normalized();
        if (segment.IsStatic)
            segment.SetTangentDirection(direction);
        else if (direction != Vector3.Zero)
            segment.Rotation = Rotations.Look(direction, hit.Normal);
    }

    static bool FindGround(Segment segment, out RayHit hit) =>
        PhysicsWorld.Of(segment.localSpace.Object.Scene.Host).Raycast(
            segment.GetPosition(ControlHandle.ANCHOR, Space.World),
            -segment.localSpace.Up,
            farthest,
            out hit,
            static collider => collider.Get<SplineObject>() is null);
}
