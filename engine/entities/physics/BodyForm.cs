/*
 * Records the colliders of an authored object as a list of build steps, from which bodies can be
 * made after that object is gone. Of and Standing read the object once: Take walks its colliders,
 * and Copy turns each into a step and a box, which are gathered in parts and Bounds. Build later
 * runs Fill, which sets up a new scene object and replays the steps on it.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// The colliders and physical values of one kind of body. They are copied once from an authored object, and then
/// used to build a body for each entity.
/// </summary>
public sealed class BodyForm
{
    /// <summary>
    /// Each step adds one child with one copied collider to the object it is given. The steps hold
    /// only copied values and shared meshes, so they can run any number of times.
    /// </summary>
    readonly List<Action<SceneObject>> parts = [];

    BodyForm(SceneObject authored) => Layer = authored.Layer;

    /// <summary>The layer of all colliders.</summary>
    public int Layer { get; }

    /// <summary>Whether the body can move.</summary>
    public bool IsDynamic { get; private init; }
    public float Mass { get; private init; } = 1;
    public Vector3 CenterOfMass { get; private init; }
    public float Friction { get; private init; }
    public bool CanSleep { get; private init; } = true;

    /// <summary>The box round all colliders, in the object's own space.</summary>
    public Bounds Bounds { get; private set; }

    public static BodyForm Of(Body body)
    {
        var form = new BodyForm(body.Object)
        {
            IsDynamic = true,
            Mass = body.Mass,
            CenterOfMass = body.CenterOfMass,
            Friction = body.Friction,
            CanSleep = body.CanSleep
        };
        // A child object can have a body of its own. Its colliders belong to that body, so they
        // are left out here.
        form.Take(body.Object.GetInChildren<Collider>(includeInactive: true).Where(collider => collider.Body == body), body.Transform);
        return form;
    }

    /// <summary>Creates the form of an object that never moves.</summary>
    public static BodyForm Standing(SceneObject authored)
    {
        var form = new BodyForm(authored);
        form.Take(authored.GetInChildren<Collider>(includeInactive: true), authored.Transform);
        return form;
    }

    void Take(IEnumerable<Collider> colliders, Transform carrier)
    {
        // Bounds starts as an empty box at the origin, which must not be merged. A single box from
        // 4 to 6 on an axis would otherwise give 0 to 6.
        var isFirst = true;
        foreach (var collider in colliders)
        {
            if (collider.IsTrigger)
                continue;
            var position = carrier.ToLocal(collider.Transform.Position);
            // The rotation relative to the carrier: undoing the carrier's rotation leaves 30
            // degrees for a collider at 120 degrees on a carrier at 90, if both turn about the
            // same axis.
            var rotation = Quaternion.Inverse(carrier.Rotation) * collider.Transform.Rotation;
            var (copy, box) = Copy(collider);
            parts.Add(o =>
            {
                var part = o.Scene.Create("Collider", o);
                part.Layer = Layer;
                part.Transform.LocalPosition = position;
                part.Transform.LocalRotation = rotation;
                copy(part);
            });
            // With System.Numerics the left matrix applies first, so the box is turned about the
            // part's origin and then moved. The other order would swing it round the carrier's
            // origin.
            var reached = box.Transformed(Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(position));
            Bounds = isFirst ? reached : Bounds.FromMinMax(Vector3.Min(Bounds.Min, reached.Min), Vector3.Max(Bounds.Max, reached.Max));
            isFirst = false;
        }
    }

    /// <summary>Copies all values of a collider, since the authored object may be destroyed before a body is built.</summary>
    static (Action<SceneObject> Copy, Bounds Box) Copy(Collider authored)
    {
        var scale = authored.Transform.LocalScale;
        switch (authored)
        {
            case BoxCollider box:
                // The scale is multiplied into the values, because the part that receives them is
                // created without the authored scale.
                var center = box.Center * scale;
                var size = box.Size * scale;
                return (o => o.Add<BoxCollider>(c =>
                {
                    c.Center = center;
                    c.Size = size;
                }), new Bounds(center, size));
            case CapsuleCollider capsule:
                var middle = capsule.Center * scale;
                var radius = capsule.Radius * scale.X;
                var isBall = capsule.IsBall;
                // A ball's height follows from its scaled radius, and its authored height is
                // ignored. With radius 0.5 and scale 2, the radius becomes 1 and the height 2.
                var height = isBall ? 2 * radius : capsule.Height * scale.Y;
                var lies = capsule.IsLying;
                // The long side is along X when the capsule lies, otherwise along Y. Height 2 and
                // radius 0.5 give a box of 2, 1, 1 or of 1, 2, 1.
                var extent = lies ? new Vector3(height, 2 * radius, 2 * radius) : new Vector3(2 * radius, height, 2 * radius);
                return (o => o.Add<CapsuleCollider>(c =>
                {
                    c.Center = middle;
                    c.Radius = radius;
                    c.Height = height;
                    c.IsBall = isBall;
                    c.IsLying = lies;
                }), new Bounds(middle, extent));
            case MeshCollider { Mesh: { } mesh } hull:
                var isConvex = hull.IsConvex;
                return (o =>
                {
                    // The mesh is shared and keeps its own size, so here the part's transform has
                    // to carry the scale.
                    o.Transform.LocalScale = scale;
                    o.Add<MeshCollider>(c =>
                    {
                        c.Mesh = mesh;
                        c.IsConvex = isConvex;
                    });
                }, new Bounds(mesh.Bounds.Center * scale, mesh.Bounds.Size * scale));
            default:
                // Other kinds of collider, and mesh colliders without a mesh, yield a child
                // without a collider.
                return (static _ => { }, default);
        }
    }

    internal SceneObject Build(Scene scene) => scene.Create(new Template("Body", Fill));

    void Fill(SceneObject o)
    {
        o.Layer = Layer;
        o.Add<EntityLink>();
        // Without a Body component the object stands still. BodyPool.Switch also goes by that
        // component when it chooses how to turn the object on or off.
        if (IsDynamic)
            o.Add<Body>(body =>
            {
                body.Mass = Mass;
                body.CenterOfMass = CenterOfMass;
                body.Friction = Friction;
                body.CanSleep = CanSleep;
            });
        foreach (var part in parts)
            part(o);
    }
}
