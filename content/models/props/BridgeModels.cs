using Streethaul.Features;

namespace Streethaul.Content;

/// <summary>Railings and piers between a pavement and the water. The pieces run along x, and the street lies towards +z.</summary>
public static class BridgeModels
{
    const float Half = TileBridgeRailings.PieceLength / 2, Plinth = 0.3f, Height = 1.2f, Girder = 1.2f;
    const int Bars = 10;

    static readonly Color stone = Color.Hex("ddd6c6"), iron = Color.Hex("e9edf0"), handrail = Color.Hex("c8473c");

    public static readonly Vector3 Solid = new(2 * Half, Height, 0.4f);

    public static Mesh Railing { get; } = Finish(WithDeck(), "BridgeRailing");
    public static Mesh QuayRailing { get; } = Finish(WithRailing(), "QuayRailing");

    /// <summary>A piece of railing with a lamp, on a pier whose pointed end faces the stream.</summary>
    public static Mesh Pier { get; } = BuildPier();

    /// <summary>Adds half of the bridge's deck. The railing on the other side adds the other half.</summary>
    static MeshBuilder WithDeck()
    {
        var m = WithRailing();
        m.Box(new(-Half, -0.35f, -0.5f), new(Half, -0.05f, StreetPieces.HalfWidth), stone);
        m.Box(new(-Half, -Girder, -0.2f), new(Half, -0.35f, 0.6f), handrail);
        return m;
    }

    static MeshBuilder WithRailing()
    {
        var m = new MeshBuilder();
        m.Box(new(-Half, 0, -0.5f), new(Half, Plinth, 0.2f), stone);
        m.Box(new(-Half, Height - 0.12f, -0.08f), new(Half, Height, 0.08f), handrail);
        m.Box(new(-0.18f, Plinth, -0.18f), new(0.18f, Height + 0.12f, 0.18f), stone);
        for (var i = 0; i < Bars; i++)
            AddBar(m, (i + 0.5f) * 2 * Half / Bars - Half);
        return m;
    }

    /// <summary>PERF: a bar has three sides and no ends, instead of the six faces of a box.</summary>
    static void AddBar(MeshBuilder m, float x)
    {
        for (var side = 0; side < 3; side++)
        {
            var a = Foot(side);
            var b = Foot(side + 1);
            m.Quad(b, b with { Y = Height - 0.1f }, a with { Y = Height - 0.1f }, a, iron);
        }

        Vector3 Foot(int corner) => StreetPieces.OnCircle(corner, 3, 0.05f, Plinth) + Vector3.UnitX * x;
    }

    static Mesh BuildPier()
    {
        const float top = 0.3f, foot = -Banks.WallHeight - 0.3f;
        var m = WithDeck();
        m.Box(new(-0.8f, foot, -0.2f), new(0.8f, -0.35f, StreetPieces.HalfWidth), stone * 0.85f);
        Vector3[] outline =
        [
            new(1.2f, top, -0.2f), new(1.2f, top, -1.3f), new(0, top, -2.6f), new(-1.2f, top, -1.3f), new(-1.2f, top, -0.2f)
        ];
        m.Polygon(outline, stone);
        for (var i = 0; i < outline.Length; i++)
        {
            var a = outline[i];
            var b = outline[(i + 1) % outline.Length];
            m.Quad(b, a, a with { Y = foot }, b with { Y = foot }, stone, stone * 0.7f);
        }
        m.Box(new(-0.4f, Plinth, -0.5f), new(0.4f, 1.6f, 0.2f), stone);
        m.Add(StreetLampModel.Lamp, Vector3.Zero, 0);
        return Finish(m, "BridgePier");
    }

    static Mesh Finish(MeshBuilder m, string name)
    {
        m.DropUndersides(Height);
        return m.ToMesh(name);
    }
}
