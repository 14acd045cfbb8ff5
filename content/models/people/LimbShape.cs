/*
 * Builds a person's arms, legs and shoes in a BodyShape, taking the joints from the build's
 * skeleton and the widths, cuts and colours from the look. Add runs AddArm and AddLeg for both
 * sides, and AddLeg ends with AddShoe. Tubes that meet end to end are given the same loop, such as
 * aboveElbow or aboveKnee, so no gap opens where one goes on from the other. The loops of a tube
 * are listed from the lowest to the highest.
 */
namespace Streethaul.Content;

using static PersonBone;

/// <summary>
/// Arms and legs as tubes without gaps. At each joint, one loop moves with the upper bone
/// and one with the lower bone, and the skin between them bends.
/// </summary>
static class LimbShape
{
    const int ArmSides = 5, LegSides = 6;

    public static void Add(BodyShape m, PersonLook look)
    {
        AddArm(m, look, LeftUpperArm);
        AddArm(m, look, RightUpperArm);
        AddLeg(m, look, LeftThigh);
        AddLeg(m, look, RightThigh);
    }

    static void AddArm(BodyShape m, PersonLook look, PersonBone upper)
    {
        var build = look.Build;
        // Counting on from the first bone works because PersonBone lists upper arm, forearm and
        // hand in a row: LeftUpperArm is 5, so its hand is 7.
        var forearm = upper + 1;
        var hand = upper + 2;
        var shoulder = At(build, upper);
        var elbow = At(build, forearm);
        var wrist = At(build, hand);
        var sleeve = look.Top;
        var thickness = build.Girth * (look.Sleeves == Sleeves.Long ? 1 : 0.88f);
        var belowElbow = Round(elbow, -0.035f, 0.042f * thickness, forearm);
        var aboveElbow = Round(elbow, 0.035f, 0.048f * thickness, upper);
        var top = Round(shoulder, -0.02f, 0.058f * build.Girth, upper);
        // The last loop has radius 0, which draws the tube to a point and so closes the shoulder.
        Loop[] cap = [top, Round(shoulder, 0.02f, 0.044f * build.Girth, upper), Round(shoulder, 0.034f, 0, upper)];

        m.Tube(
            ArmSides,
            look.Sleeves == Sleeves.Long ? sleeve : look.Skin,
            Round(wrist, 0, 0.033f * thickness, forearm),
            belowElbow,
            aboveElbow);
        // The skin runs on to 0.09 m above the elbow while the sleeve starts at 0.06 m, so 0.03 m
        // of arm is hidden in the wider sleeve and its open end shows no gap.
        if (look.Sleeves == Sleeves.Short)
        {
            m.Tube(ArmSides, sleeve, Round(elbow, 0.06f, 0.056f * build.Girth, upper), top);
            m.Tube(ArmSides, look.Skin, aboveElbow, Round(elbow, 0.09f, 0.045f * thickness, upper));
        }
        else
            m.Tube(ArmSides, look.Sleeves == Sleeves.Long ? sleeve : look.Skin, aboveElbow, top);
        m.Tube(ArmSides, look.Sleeves == Sleeves.None ? look.Skin : sleeve, cap);

        if (look.HasFists)
        {
            m.Tube(6, look.Skin, Round(wrist, -0.115f, 0, hand), new Loop(wrist + new Vector3(0, -0.108f, 0.004f), 0.028f, 0.038f, hand),
                new Loop(wrist + new Vector3(0, -0.045f, 0.004f), 0.034f, 0.046f, hand), Round(wrist, 0.012f, 0.024f, hand));
            return;
        }
        m.Tube(
            4, look.Skin, new Loop(wrist + new Vector3(0, -0.165f, 0.01f), 0, 0, hand),
            new Loop(wrist + new Vector3(0, -0.15f, 0.008f), 0.016f, 0.034f, hand),
            new Loop(wrist + new Vector3(0, -0.07f, 0.004f), 0.024f, 0.052f, hand),
            new Loop(wrist + new Vector3(0, 0.01f, 0), 0.026f, 0.032f, hand));
    }

    static void AddLeg(BodyShape m, PersonLook look, PersonBone thigh)
    {
        var build = look.Build;
        var shin = thigh + 1;
        var foot = thigh + 2;
        var hip = At(build, thigh);
        var knee = At(build, shin);
        var ankle = At(build, foot);
        var hasTrousers = look.Legwear == Legwear.Trousers;
        var thickness = build.Girth * (hasTrousers ? 1 : 0.86f);
        var aboveKnee = Round(knee, 0.045f, 0.066f * thickness, thigh);
        m.Tube(LegSides, hasTrousers ? look.Bottom : look.Skin,
            Round(ankle, -0.01f, (hasTrousers ? 0.052f : 0.04f) * thickness, shin), Round(knee, -0.13f, 0.06f * thickness, shin, -0.012f),
            Round(knee, -0.045f, 0.058f * thickness, shin), aboveKnee);
        // Shorts start 0.03 m above the knee and the bare leg ends at 0.045 m, so the leg reaches
        // into them. Trousers go on from the same loop.
        var hem = look.Legwear == Legwear.Shorts ? Round(knee, 0.03f, 0.084f * build.Girth, thigh) : aboveKnee;
        // The upper end of a leg is hidden inside the seat of the trousers. Under a skirt or a coat the leg ends lower, because it would
        // poke through the cloth.
        var top = look switch
        {
            { Legwear: Legwear.Skirt } => Round(knee, 0.13f, 0.064f * thickness, thigh),
            { HasCoat: true } => Round(knee, 0.26f, 0.074f * thickness, thigh),
            _ => new Loop(hip + new Vector3(0, 0.02f, -0.005f), 0.08f * build.Girth, 0.104f * MathF.Sqrt(build.Belly), thigh),
        };
        // The skirt case comes first in the switch, so a skirt under a coat gets the lower end. On
        // the tall build the knee is at 0.5 m and the leg ends at 0.63 m, inside a skirt that
        // begins at 0.54 m.
        m.Tube(LegSides, look.Legwear == Legwear.Skirt ? look.Skin : look.Bottom, hem, top);
        AddShoe(m, look, ankle, foot);
    }

    /// <summary>Adds a shoe. The corners of its sole are the points over which <see cref="Sole"/> rolls.</summary>
    static void AddShoe(BodyShape m, PersonLook look, Vector3 ankle, PersonBone foot)
    {
        var scale = look.Build.Legs;
        // Here y counts from Sole.AnkleHeight below the ankle. The tip adds that height first, so
        // it cancels out and Sole.Tip.Y counts from the ankle itself.
        Vector3 P(float x, float y, float z) => ankle + new Vector3(x, y - Sole.AnkleHeight, z) * scale;
        Vector3[] heel = Across(0.036f, 0, 0.09f, Sole.Heel.X), ball = Across(0.048f, 0, 0.07f, Sole.Ball.X);
        var tip = Across(0.03f, Sole.Tip.Y + Sole.AnkleHeight, 0.045f, Sole.Tip.X);
        m.Face(look.Shoes, foot, heel);
        // The corners run backwards here because the tip faces the opposite way to the heel.
        m.Face(look.Shoes, foot, tip[3], tip[2], tip[1], tip[0]);
        for (var i = 0; i < 4; i++)
        {
            var next = (i + 1) % 4;
            m.Face(look.Shoes, foot, heel[i], ball[i], ball[next], heel[next]);
            m.Face(look.Shoes, foot, ball[i], tip[i], tip[next], ball[next]);
        }

        Vector3[] Across(float half, float low, float high, float z) =>
            [P(half, low, z), P(-half, low, z), P(-half * 0.8f, high, z), P(half * 0.8f, high, z)];
    }

    static Vector3 At(PersonBuild build, PersonBone bone) => build.Skeleton.Bones[(int)bone].RestPosition;

    static Loop Round(Vector3 joint, float above, float radius, PersonBone bone, float forward = 0) =>
        new(joint + new Vector3(0, above, forward), radius, radius, bone);
}
