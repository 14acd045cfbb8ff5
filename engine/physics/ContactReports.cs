using System.Numerics;
using Jitter2.Dynamics;

namespace Streethaul.Engine;

/// <summary>
/// Reports every new collision to both sides. This happens after the step, when the impulse is known. A body that slides from one triangle
/// of a mesh to the next doesn't count as a new collision.
/// </summary>
sealed class ContactReports
{
    readonly record struct Touch(Arbiter Arbiter, RigidBody A, RigidBody B, Vector3 RelativeVelocity);

    readonly List<Touch> began = [];
    readonly List<(RigidBody A, RigidBody B)> ended = [];
    int endedBefore;

    public void Began(Arbiter arbiter)
    {
        foreach (var touch in began)
            if (touch.Arbiter == arbiter)
                return;
        var a = arbiter.Body1;
        var b = arbiter.Body2;
        began.Add(new Touch(arbiter, a, b, VelocityAt(b, arbiter) - VelocityAt(a, arbiter)));
    }

    public void Ended(Arbiter arbiter) => ended.Add((arbiter.Body1, arbiter.Body2));

    /// <summary>The velocity at the contact point. It has to be read before the solver changes it.</summary>
    static Vector3 VelocityAt(RigidBody body, Arbiter arbiter)
    {
        ref var data = ref body.Data;
        var isFirst = arbiter.Body1 == body;
        var lever = isFirst ? arbiter.Handle.Data.Contact0.RelativePosition1 : arbiter.Handle.Data.Contact0.RelativePosition2;
        return data.Velocity.ToVector() + Vector3.Cross(data.AngularVelocity.ToVector(), lever.ToVector());
    }

    public void Report(Host host)
    {
        for (var i = 0; i < began.Count; i++)
            if (IsNew(i))
                Tell(host, i);
        began.Clear();
        // A collision that ended in this step may continue in the next one as another contact, which isn't new.
        ended.RemoveRange(0, endedBefore);
        endedBefore = ended.Count;
    }

    bool IsNew(int index)
    {
        var a = began[index].A;
        var b = began[index].B;
        if (a.Tag is null || b.Tag is null)
            return false;
        for (var i = 0; i < index; i++)
            if (AreSame(began[i].A, began[i].B, a, b))
                return false;
        foreach (var (x, y) in ended)
            if (AreSame(x, y, a, b))
                return false;
        foreach (var other in (a.MotionType == MotionType.Dynamic ? a : b).Contacts)
            if (AreSame(other.Body1, other.Body2, a, b) && !IsFromThisStep(other))
                return false;
        return true;
    }

    bool IsFromThisStep(Arbiter arbiter)
    {
        foreach (var touch in began)
            if (touch.Arbiter == arbiter)
                return true;
        return false;
    }

    static bool AreSame(RigidBody x, RigidBody y, RigidBody a, RigidBody b) => x == a && y == b || x == b && y == a;

    void Tell(Host host, int index)
    {
        var touch = began[index];
        var impulse = 0f;
        var point = Vector3.Zero;
        var normal = Vector3.Zero;
        for (var i = index; i < began.Count; i++)
            if (AreSame(began[i].A, began[i].B, touch.A, touch.B))
                Add(began[i].Arbiter, ref impulse, ref point, ref normal);
        var key = touch.Arbiter.Handle.Data.Key;
        if (ColliderOf(touch.A, key) is not { } a || ColliderOf(touch.B, key) is not { } b)
            return;
        SceneEvents.Tell(host, a, new Contact(a, b, point, -normal, touch.RelativeVelocity, impulse));
        SceneEvents.Tell(host, b, new Contact(b, a, point, normal, -touch.RelativeVelocity, impulse));
    }

    /// <summary>Finds everything that touched the body in the last step, new or not. Each other body gives one contact.</summary>
    public static void Find(Body body, List<Contact> found)
    {
        found.Clear();
        if (body.Rigid is not { } rigid)
            return;
        foreach (var arbiter in rigid.Contacts)
        {
            if (arbiter.Handle.Data.UsageMask == 0)
                continue;
            var other = arbiter.Body1 == rigid ? arbiter.Body2 : arbiter.Body1;
            var key = arbiter.Handle.Data.Key;
            if (ColliderOf(rigid, key) is not { } own || ColliderOf(other, key) is not { } met)
                continue;
            var impulse = 0f;
            var point = Vector3.Zero;
            var normal = Vector3.Zero;
            Add(arbiter, ref impulse, ref point, ref normal);
            if (arbiter.Body1 == rigid)
                normal = -normal;
            Include(found, new Contact(own, met, point, normal, other.Velocity.ToVector() - rigid.Velocity.ToVector(), impulse), other);
        }
    }

    /// <summary>Joins the contacts with one body, since two bodies may touch with several of their shapes.</summary>
    static void Include(List<Contact> found, Contact contact, RigidBody other)
    {
        for (var i = 0; i < found.Count; i++)
        {
            if (found[i].Other != contact.Other && (found[i].Other.Body is not { } body || body != other.Tag))
                continue;
            var stronger = found[i].Impulse >= contact.Impulse ? found[i] : contact;
            found[i] = stronger with { Impulse = found[i].Impulse + contact.Impulse };
            return;
        }
        found.Add(contact);
    }

    /// <summary>Adds up the impulses, and takes point and normal from the strongest contact point.</summary>
    static void Add(Arbiter arbiter, ref float impulse, ref Vector3 point, ref Vector3 normal)
    {
        ref var data = ref arbiter.Handle.Data;
        var strongest = -1f;
        for (var i = 0; i < 4; i++)
        {
            // Bit i tells whether the bodies touch at this point, and bit i + 4 whether they did when the solver calculated the impulse.
            if ((data.UsageMask & (0x11u << i)) == 0)
                continue;
            ref var contact =
                ref i == 0 ? ref data.Contact0 : ref i == 1 ? ref data.Contact1 : ref i == 2 ? ref data.Contact2 : ref data.Contact3;
            impulse += contact.Impulse;
            if (contact.Impulse <= strongest)
                continue;
            strongest = contact.Impulse;
            point = (arbiter.Body1.Data.Position + contact.RelativePosition1).ToVector();
            normal = contact.Normal.ToVector();
        }
    }

    static Collider? ColliderOf(RigidBody rigid, ArbiterKey key)
    {
        foreach (var shape in rigid.Shapes)
            if (shape is ColliderShape known && (known.ShapeId == key.Key1 || known.ShapeId == key.Key2))
                return known.Collider;
        return rigid.Tag as Collider;
    }
}
