/*
 * Puts a capsule and a body on 11 bones, from the trunk outwards, and joins each body but the hips
 * to the one above it. The order matters because a joint needs the other body to exist already.
 * Anchors are measured from where the bones are when Add is called, so moving the bones beforehand
 * would shift the joints.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>
/// Gives a person's bones 11 physics bodies, joined like the limbs of a human. Hands, feet, neck and belly belong to the body of the next
/// limb.
/// </summary>
static class PersonLimbs
{
    // Kilograms. They are too few for a human, because a hit pushes each body equally hard, and heavier ones would hardly move.
    const float TrunkMass = 5, LegMass = 4, ShinMass = 3, ArmMass = 2.5f, ForearmMass = 2;

    public static void Add(IReadOnlyList<Transform> bones, PersonBuild build)
    {
        var up = Vector3.UnitY;
        var down = -Vector3.UnitY;
        var hips = Add(Hips, TrunkMass, 0.12f * build.Girth, 0.34f, new(0, 0.02f, 0), lies: true);
        var chest = Add(Chest, TrunkMass, 0.13f * build.Girth, 2 * build.HalfShoulders, new(0, 0.12f, 0), lies: true);
        Swing(chest, hips, up, up, 35, 30);
        var head = Add(Head, ArmMass, 0.11f, 0.24f, new(0, 0.1f, 0));
        Swing(head, chest, up, up, 40, 50);
        AddArm(LeftUpperArm, -1);
        AddArm(RightUpperArm, 1);
        AddLeg(LeftThigh, -1);
        AddLeg(RightThigh, 1);

        void AddArm(PersonBone first, int side)
        {
            var arm = Add(first, ArmMass, 0.05f * build.Girth, build.UpperArmLength, down * (build.UpperArmLength / 2));
            // The middle of the swing points outwards, down and forwards, mirrored by side, so an
            // arm has more room there than behind the back.
            Swing(arm, chest, down, new(side * 0.8f, -0.6f, 0.6f), 85, 45);
            var length = build.ForearmLength + 0.15f; // with the hand
            // An elbow bends the other way than a knee, so the two ranges lie on opposite sides of
            // 0.
            Bend(Add(first + 1, ForearmMass, 0.045f * build.Girth, length, down * (length / 2)), arm, -140, 0);
        }

        void AddLeg(PersonBone first, int side)
        {
            var thigh = Add(first, LegMass, 0.07f * build.Girth, build.ThighLength, down * (build.ThighLength / 2));
            Swing(thigh, hips, down, new(side * 0.25f, -0.8f, 0.6f), 60, 25);
            // Reaches from the knee to the ground, since the foot has no body of its own.
            var length = build.ShinLength + build.AnkleHeight;
            Bend(Add(first + 1, ShinMass, 0.05f * build.Girth, length, down * (length / 2)), thigh, 0, 140);
        }

        Body Add(PersonBone bone, float mass, float radius, float length, Vector3 center, bool lies = false)
        {
            var o = bones[(int)bone].Object;
            o.Layer = Layers.Ragdolls;
            o.Add<CapsuleCollider>(c =>
            {
                c.Radius = radius;
                // A capsule can't be shorter than its two round ends. For the hips, girth 1 keeps
                // 0.34, while 1.5 needs 0.36.
                c.Height = MathF.Max(length, 2 * radius);
                c.Center = center;
                c.IsLying = lies;
            });
            return o.Add<Body>(b =>
            {
                b.Mass = mass;
                b.CenterOfMass = center;
                b.LinearDamping = 0.3f;
                b.AngularDamping = 2;
                b.Friction = 0.7f;
                // The limbs don't fall until something switches simulation on; FallsOffVehicles
                // checks this on the hips.
                b.IsSimulated = false;
            });
        }
    }

    static void Swing(Body limb, Body above, Vector3 bone, Vector3 middle, float swing, float twist) => limb.Object.Add<SwingJoint>(j =>
    {
        j.Bone = bone;
        j.Middle = middle;
        j.Swing = swing;
        j.Twist = twist;
        Join(j, limb, above);
    });

    static void Bend(Body limb, Body above, float from, float to) => limb.Object.Add<HingeJoint>(j =>
    {
        j.From = from;
        j.To = to;
        Join(j, limb, above);
    });

    static void Join(LimbJoint joint, Body limb, Body above)
    {
        // The joint sits at the limb's own origin, expressed in the space of the body above.
        joint.ConnectedAnchor = above.Transform.ToLocal(limb.Transform.Position);
        joint.ConnectedBody = above;
    }
}
