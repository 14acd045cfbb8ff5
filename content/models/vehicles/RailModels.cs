namespace Streethaul.Content;

/// <summary>Carriages of trams and trains. Trains of any length are put together from them, and bend in curves. The cab is at +z.</summary>
public static class RailModels
{
    const float HalfWidth = 1.3f, Roof = 3.3f;

    // Metres from the middle of one carriage to that of the next.
    public const float TramLength = 9.2f;
    public const float TrainLength = 18;

    public static Mesh TramCab { get; } = Build("TramCab", TramLength, hasCab: true, slant: 0.65f, floor: 0.34f);
    public static Mesh TramMiddle { get; } = Build("TramMiddle", TramLength, hasCab: false, slant: 0, floor: 0.34f);
    public static Mesh TrainCab { get; } = Build("TrainCab", TrainLength, hasCab: true, slant: 1.9f, floor: 0.95f);
    public static Mesh TrainMiddle { get; } = Build("TrainMiddle", TrainLength, hasCab: false, slant: 0, floor: 0.95f);

    static Mesh Build(string name, float spacing, bool hasCab, float slant, float floor)
    {
        var m = new MeshBuilder();
        var top = Roof + floor - 0.34f;
        var front = spacing / 2 - 0.35f;
        var rear = 0.35f - spacing / 2;
        Vector2 foot = new(front - 0.1f, floor + 0.9f), brow = new(front - 0.1f - slant, top - 0.55f);
        Vector2[] nose = hasCab
            ? [new(front - 0.1f, floor), new(front, floor + 0.35f), foot, brow, new(front - 0.5f - slant, top)]
            : [new(front, floor), new(front, top)];
        m.Extrude([new(rear, floor), .. nose, new(rear, top)], HalfWidth, 0.1f, Palette.Painted());
        if (hasCab)
            AddCab(m, foot, brow, front, floor);
        AddSides(m, rear + 0.3f, hasCab ? front - slant - 0.9f : front - 0.3f, floor);
        AddUnderneath(m, front, rear, floor);
        AddRoof(m, rear, top, hasPantograph: !hasCab);
        m.DropUndersides(below: 1.2f);
        return m.ToMesh(name);
    }

    static void AddCab(MeshBuilder m, Vector2 foot, Vector2 brow, float front, float floor)
    {
        m.OnFace(foot, brow, (-1.08f, 1.08f), Palette.Glass, 0.03f, 0.86f);
        m.OnFace(foot, brow, (-0.5f, 0.5f), Palette.Indicator, 0.9f, 0.98f, lift: 0.02f);
        new LampPanel(front - 0.02f, HalfWidth, floor + 0.45f, 0.16f, 0.36f).AddTo(m);
        m.Box(new(-0.9f, floor - 0.12f, front - 0.3f), new(0.9f, floor + 0.1f, front + 0.08f), Palette.Dark);
    }

    static void AddSides(MeshBuilder m, float from, float to, float floor)
    {
        var bays = (int)((to - from) / 1.55f);
        var width = (to - from) / bays;
        for (var bay = 0; bay < bays; bay++)
        {
            var a = from + bay * width + 0.06f;
            var b = from + (bay + 1) * width - 0.06f;
            var isDoor = bay % 4 == 1;
            m.OnFlanks(
                [
                    new(a, floor + (isDoor ? 0.1f : 0.9f)), new(b, floor + (isDoor ? 0.1f : 0.9f)),
                    new(b, floor + 2.15f), new(a, floor + 2.15f)
                ],
                HalfWidth,
                isDoor ? Palette.Glass * 1.3f : Palette.Glass);
            if (isDoor)
                m.OnFlanks(
                    [new((a + b) / 2 - 0.03f, floor + 0.1f), new((a + b) / 2 + 0.03f, floor + 0.1f),
                        new((a + b) / 2 + 0.03f, floor + 2.15f), new((a + b) / 2 - 0.03f, floor + 2.15f)],
                    HalfWidth,
                    Palette.Dark,
                    lift: 0.02f);
        }
        m.OnFlanks(
            [new(from, floor + 2.36f), new(to, floor + 2.36f), new(to, floor + 2.5f), new(from, floor + 2.5f)],
            HalfWidth,
            Palette.White);
    }

    /// <summary>Adds two bogies with wheels on the rails, and the bellows to the next carriage.</summary>
    static void AddUnderneath(MeshBuilder m, float front, float rear, float floor)
    {
        var wheel = MathF.Min(0.42f, floor * 0.8f);
        foreach (var z in (ReadOnlySpan<float>)[rear * 0.62f, front * 0.62f])
        {
            m.Box(new(-1.05f, 0.2f, z - 1.25f), new(1.05f, floor + 0.02f, z + 1.25f), Palette.Dark);
            VehicleParts.RailWheels(m, 1.12f, wheel, 0.1f, z - 0.85f, z + 0.85f);
        }
        m.Box(new(-HalfWidth + 0.2f, floor + 0.1f, rear - 0.75f), new(HalfWidth - 0.2f, Roof - 0.15f, rear), Palette.Dark);
    }

    static void AddRoof(MeshBuilder m, float rear, float top, bool hasPantograph)
    {
        m.Box(new(-0.8f, top, rear * 0.6f), new(0.8f, top + 0.24f, -rear * 0.3f), Palette.Painted(0.8f), 0.06f);
        if (!hasPantograph)
            return;
        var foot = new Vector3(0, top + 0.24f, 0.9f);
        var knee = new Vector3(0, top + 0.7f, -0.3f);
        var bow = new Vector3(0, top + 1.25f, 0.6f);
        foreach (var x in (ReadOnlySpan<float>)[-0.35f, 0.35f])
        {
            m.Rod(foot with { X = x }, knee with { X = x }, 0.03f, 0.03f, 4, Palette.Dark);
            m.Rod(knee with { X = x }, bow with { X = x * 0.6f }, 0.025f, 0.025f, 4, Palette.Dark);
        }
        m.Box(new(-0.75f, bow.Y, bow.Z - 0.05f), new(0.75f, bow.Y + 0.05f, bow.Z + 0.05f), Palette.Dark);
    }
}
