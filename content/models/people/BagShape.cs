/*
 * Adds the bag that a person's look asks for to the shape of the body. Heights on the body go
 * through the build's HeightOf, while bags in the hand are placed from that bone's rest position.
 * Each piece is bound to one bone and moves stiffly with it; a bag without a case here adds
 * nothing.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>Bags that people carry on the back, over a shoulder or in the right hand.</summary>
static class BagShape
{
    public static void Add(BodyShape m, PersonLook look)
    {
        var build = look.Build;
        var color = look.BagColor;
        var hand = build.Skeleton.Bones[(int)RightHand].RestPosition + new Vector3(0, -0.12f, 0);
        switch (look.Bag)
        {
            case Bag.Backpack:
                m.Box(new(-0.14f, build.HeightOf(1.08f), -0.27f), new(0.14f, build.HeightOf(1.43f), -0.105f), color, Chest, taper: 0.82f);
                AddStrap(m, build, color, -0.115f, -0.1f, Chest);
                AddStrap(m, build, color, 0.115f, 0.1f, Chest);
                break;
            case Bag.Satchel:
                // The box reaches 1 cm inwards past this line, so that it touches the hip. It
                // moves with the hips but its strap with the chest, which it crosses to the other
                // side.
                var side = build.HalfHips + 0.075f * build.Girth;
                m.Box(new(-side - 0.1f, build.HeightOf(0.8f), -0.13f), new(-side + 0.01f, build.HeightOf(1.0f), 0.12f), color, Hips);
                AddStrap(m, build, color, -side * 0.8f, 0.09f, Chest);
                break;
            case Bag.Briefcase:
                m.Box(hand + new Vector3(-0.04f, -0.31f, -0.2f), hand + new Vector3(0.04f, -0.03f, 0.2f), color, RightHand);
                break;
            case Bag.Shopping:
                m.Box(hand + new Vector3(-0.06f, -0.36f, -0.14f), hand + new Vector3(0.06f, -0.02f, 0.14f), color, RightHand, taper: 0.8f);
                break;
        }
    }

    /// <summary>Adds a strap over the chest, from the hem to a shoulder.</summary>
    static void AddStrap(BodyShape m, PersonBuild build, Color color, float low, float high, PersonBone bone)
    {
        // Keeps the strap in front of a bigger belly: a Belly of 1.44 gives 0.125 * 1.2 = 0.15 m.
        // At the shoulder it lies closer to the body.
        var depth = 0.125f * MathF.Sqrt(build.Belly);
        Vector3 from = new(low, build.HeightOf(1.08f), depth),
            middle = new((low + high) / 2, build.HeightOf(1.28f), depth),
            to = new(high, build.HeightOf(1.46f), depth * 0.62f);
        var half = new Vector3(0.016f, 0, 0);
        m.Face(color, bone, from - half, from + half, middle + half, middle - half);
        m.Face(color, bone, middle - half, middle + half, to + half, to - half);
    }
}
