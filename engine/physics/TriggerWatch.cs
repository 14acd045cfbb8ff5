/*
 * Keeps one zone for each trigger and tests it against the solver's tree after a step. Report
 * compares the colliders now inside a zone with those of its previous check and tells both sides
 * about each newcomer; leaving isn't reported. FindInside fills the list for one zone, using a
 * list of candidates that all zones share.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Finds after each step which colliders have entered a trigger. The solver doesn't know triggers, so sleeping and kinematic bodies are
/// found like all others. A trigger without a body ignores colliders that can't move.
/// </summary>
sealed class TriggerWatch(World solver)
{
    sealed class Zone(TriggerWatch watch, Collider collider, RigidBodyShape shape) : IColliderEntry
    {
        public readonly Collider Collider = collider;
        public readonly RigidBodyShape Shape = shape;
        public List<Collider> Inside = [], InsideBefore = [];

        public void Remove() => watch.zones.Remove(this);
        /// <summary>
        /// Nothing to move, since FindInside reads the pose from the transform each time. Only the
        /// scale is fixed when the zone is made.
        /// </summary>
        public void Shift(Vector3 by) { }
    }

    readonly List<Zone> zones = [];
    readonly List<IDynamicTreeProxy> near = [];

    public IColliderEntry? Add(Collider collider)
    {
        if (collider.MakeShape(ShapePlacing.ScaleOf(collider.Transform.World)) is not { } shape)
            return null;
        var zone = new Zone(this, collider, shape);
        zones.Add(zone);
        return zone;
    }

    public void Report(Host host)
    {
        for (var i = zones.Count - 1; i >= 0; i--)
        {
            // Handlers may remove zones during the loop. If two of three go while i is 2, one is
            // left and i = 1 must be skipped.
            if (i >= zones.Count)
                continue;
            // Swapping keeps the last result for comparison and reuses the older list. With A and
            // B before, and B and C now, only C is reported.
            var zone = zones[i];
            (zone.Inside, zone.InsideBefore) = (zone.InsideBefore, zone.Inside);
            FindInside(zone);
            for (var k = 0; k < zone.Inside.Count; k++)
            {
                var other = zone.Inside[k];
                if (zone.InsideBefore.Contains(other))
                    continue;
                SceneEvents.TellEntered(host, zone.Collider, other);
                SceneEvents.TellEntered(host, other, zone.Collider);
            }
        }
    }

    void FindInside(Zone zone)
    {
        zone.Inside.Clear();
        var (offset, rotationInObject) = zone.Collider.Placement;
        var position = zone.Collider.Transform.ToWorld(offset).ToJitter();
        var rotation = Quaternion.Normalize(zone.Collider.Transform.Rotation * rotationInObject).ToJitter();
        zone.Shape.CalculateBoundingBox(rotation, position, out var box);
        near.Clear();
        solver.DynamicTree.Query(near, box);
        var carrier = zone.Collider.Body;
        foreach (var proxy in near)
        {
            // Skips whatever isn't a collider's shape, such as a StaticMesh, and colliders already
            // found through another shape.
            if (proxy is not ColliderShape { RigidBody: { } rigid } shape || zone.Inside.Contains(shape.Collider))
                continue;
            // A trigger on a body skips that body's own shapes but does find static ones.
            if (carrier is null ? rigid.MotionType == MotionType.Static : rigid.Tag == carrier)
                continue;
            // The tree compares only boxes, so the shapes themselves are tested here.
            if (NarrowPhase.Overlap(zone.Shape, shape, rotation, rigid.Orientation, position, rigid.Position))
                zone.Inside.Add(shape.Collider);
        }
    }
}
