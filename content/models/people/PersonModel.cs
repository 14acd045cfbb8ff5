namespace Streethaul.Content;

/// <summary>
/// People of 15 stiff parts, 1.8 m tall, looking along +z. Each moment of a walk is a mesh of its own: swapping meshes is all the
/// animation that a crowd needs.
/// </summary>
public static class PersonModel
{
    const int WalkMoments = 24, TalkMoments = 16;
    const float HipHeight = 0.92f, Thigh = 0.43f, UpperArm = 0.27f;

    static readonly Color shirt = Palette.Painted(), shoe = Color.Hex("4a4648"), eye = Color.Hex("1e1c1c");

    /// <summary>By look, then by moment; the last moment leads back to the first.</summary>
    public static Mesh[][] Walks { get; } = Array.ConvertAll(PersonLook.All, look => Moments(look, "Walk", WalkMoments, Pose.Walking));
    public static Mesh[][] Talks { get; } = Array.ConvertAll(PersonLook.All, look => Moments(look, "Talk", TalkMoments, Pose.Talking));
    public static Mesh[] Standing { get; } = Array.ConvertAll(PersonLook.All, look => Build(look, Pose.Standing, "Standing"));

    static Mesh[] Moments(PersonLook look, string name, int count, Func<float, Pose> pose) =>
        [.. Enumerable.Range(0, count).Select(i => Build(look, pose(i / (float)count), $"{name}{i}"))];

    static Mesh Build(PersonLook look, Pose pose, string name)
    {
        var m = new MeshBuilder();
        var body = Turn(pose.Lean) * Matrix4x4.CreateTranslation(0, HipHeight + pose.Rise, 0);
        AddTrunk(m, look, body);
        AddHead(m, look, Matrix4x4.CreateRotationY(Rotations.Radians(pose.HeadTurn)) * Matrix4x4.CreateTranslation(0, 0.56f, 0) * body);
        AddLeg(m, look, pose.LeftLeg, -0.09f, Matrix4x4.CreateTranslation(0, HipHeight + pose.Rise, 0));
        AddLeg(m, look, pose.RightLeg, 0.09f, Matrix4x4.CreateTranslation(0, HipHeight + pose.Rise, 0));
        AddArm(m, look, pose.LeftArm, -1, body);
        AddArm(m, look, pose.RightArm, 1, body);
        var whole = new MeshBuilder();
        whole.Add(m, scale: look.Height);
        return whole.ToMesh(name);
    }

    static void AddTrunk(MeshBuilder m, PersonLook look, in Matrix4x4 body)
    {
        var flat = Matrix4x4.CreateScale(1.05f, 1, 0.68f) * body;
        m.Lathe([new(0.1f, -0.08f, look.Trousers), new(0.165f, 0.02f, look.Trousers), new(0.15f, 0.12f, look.Trousers)], 6, flat);
        m.Lathe([new(0.158f, 0.1f, shirt), new(0.165f, 0.28f, shirt), new(0.21f, 0.46f, shirt), new(0.075f, 0.565f, shirt)], 6, flat);
        if (!look.HasBackpack) return;
        var pack = new MeshBuilder();
        pack.Box(new(-0.14f, 0.14f, -0.29f), new(0.14f, 0.5f, -0.12f), Color.Hex("3d5a4a"));
        m.Add(pack, body);
    }

    static void AddHead(MeshBuilder m, PersonLook look, in Matrix4x4 neck)
    {
        m.Lathe([new(0.05f, -0.01f, look.Skin), new(0.05f, 0.07f, look.Skin), new(0.085f, 0.08f, look.Skin), new(0.108f, 0.15f, look.Skin),
            new(0.108f, 0.25f, look.Skin)], 6, neck);
        m.Lathe([new(0.118f, 0.225f, look.Hair), new(0.108f, 0.29f, look.Hair), new(0, 0.335f, look.Hair)], 6,
            Matrix4x4.CreateTranslation(0, 0, -0.008f) * neck);
        var detail = new MeshBuilder();
        detail.Box(new(-0.085f, look.HasLongHair ? -0.06f : 0.1f, -0.125f), new(0.085f, 0.27f, -0.045f), look.Hair);
        foreach (var x in (ReadOnlySpan<float>)[-0.032f, 0.032f])
            detail.Quad(new(x + 0.01f, 0.178f, 0.0945f), new(x + 0.01f, 0.2f, 0.0945f), new(x - 0.01f, 0.2f, 0.0945f), new(x - 0.01f, 0.178f, 0.0945f), eye);
        m.Add(detail, neck);
    }

    static void AddLeg(MeshBuilder m, PersonLook look, Limb leg, float x, in Matrix4x4 hips)
    {
        var hip = Turn(-leg.Swing) * Matrix4x4.CreateTranslation(x, -0.02f, 0) * hips;
        var knee = Turn(leg.Bend) * Matrix4x4.CreateTranslation(0, -Thigh, 0) * hip;
        m.Lathe([new(0.062f, -Thigh - 0.02f, look.Trousers), new(0.086f, 0, look.Trousers)], 5, hip);
        m.Lathe([new(0.05f, -0.42f, look.Trousers), new(0.064f, 0.02f, look.Trousers)], 5, knee);
        var foot = new MeshBuilder();
        foot.Box(new(-0.048f, -0.47f, -0.08f), new(0.048f, -0.38f, 0.17f), shoe);
        m.Add(foot, knee);
    }

    static void AddArm(MeshBuilder m, PersonLook look, Limb arm, int side, in Matrix4x4 body)
    {
        var shoulder = Turn(-arm.Swing) * Matrix4x4.CreateRotationZ(Rotations.Radians(side * 6)) * Matrix4x4.CreateTranslation(side * 0.215f, 0.475f, 0) * body;
        var elbow = Turn(-arm.Bend) * Matrix4x4.CreateTranslation(0, -UpperArm, 0) * shoulder;
        m.Lathe([new(0.046f, -UpperArm - 0.02f, shirt), new(0.066f, 0, shirt), new(0, 0.05f, shirt)], 5, shoulder);
        m.Lathe([new(0, -0.33f, look.Skin), new(0.044f, -0.3f, look.Skin), new(0.036f, -0.22f, shirt), new(0.045f, 0.01f, shirt)], 5, elbow);
    }

    /// <summary>About x: positive takes what hangs down backwards.</summary>
    static Matrix4x4 Turn(float degrees) => Matrix4x4.CreateRotationX(Rotations.Radians(degrees));
}
