using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// The entrance to an underground railway: a small house with an open front. A pedestrian who steps in is removed, and a lamp lights up.
/// </summary>
static class UndergroundEntrance
{
    const float HalfWidth = 1.4f, Height = 2.6f, Depth = 3.4f, Wall = 0.15f;
    static readonly Color stone = Color.Hex("b8b2a6"), roof = Color.Hex("54606b"), dark = Color.Hex("1c1f24");

    static readonly Mesh house = BuildHouse();
    static readonly Mesh lamp = BuildLamp();

    /// <param name="node">A node inside the house, in the doorway.</param>
    /// <param name="yaw">Direction in which the open front faces.</param>
    public static void Add(SceneObject parent, PedestrianNode node, float yaw)
    {
        var station = Place("Underground", house);
        station.Layer = Layers.Props;
        station.Add<BoxCollider>(c =>
        {
            c.Center = new(0, Height / 2, -Depth / 2 - 1);
            c.Size = new(2 * HalfWidth, Height, Depth - 2);
        });
        ShownForVisitors.Add(node, Place("Lamp", lamp), 0.8f);

        SceneObject Place(string name, Mesh mesh)
        {
            var o = parent.Scene.Create(name, parent);
            o.Transform.Place(node.Transform.Position + Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw)), Rotations.Yaw(yaw));
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = mesh;
                r.Material = CityMaterials.Plain;
            });
            return o;
        }
    }

    /// <summary>A dark wall stands behind the doorway, so that one can't see a pedestrian being removed.</summary>
    static Mesh BuildHouse()
    {
        var m = new MeshBuilder();
        m.BoxPair(new(HalfWidth - Wall, 0, -Depth), new(HalfWidth, Height, 0), stone);
        m.Box(new(-HalfWidth + Wall, 0, -1.4f), new(HalfWidth - Wall, Height, -1.3f), dark);
        m.Box(new(-HalfWidth, 0, -Depth), new(HalfWidth, Height, -Depth + Wall), stone);
        m.Box(new(-HalfWidth - 0.2f, Height, -Depth - 0.2f), new(HalfWidth + 0.2f, Height + 0.25f, 0.4f), roof);
        return m.ToMesh("Underground");
    }

    static Mesh BuildLamp()
    {
        var m = new MeshBuilder();
        m.Box(new(-0.5f, Height + 0.3f, 0.1f), new(0.5f, Height + 0.7f, 0.3f), Palette.White);
        return m.ToMesh("UndergroundLamp");
    }
}
