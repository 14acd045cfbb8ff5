/*
 * Fills a scene with a sun, a camera and two grids of boxes that begin at the same row and run
 * away from the camera. Fill makes the meshes with Box and hands each object to Add, which works
 * out its place from its number.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>Buildings that each have their own mesh, and props that share twelve meshes, all in front of the camera.</summary>
static class BuildingsAndProps
{
    const int Columns = 75, PropKinds = 12;

    public static void Fill(Scene scene, int buildings, int props)
    {
        scene.Create("Sun").Add<Sun>(s => s.Transform.Rotation = Rotations.Look(new Vector3(0.3f, -1, 0.5f)));
        scene.Create("Camera").Add<Camera>(c => c.Transform.Place(new Vector3(0, 60, -60), Rotations.Euler(20, 0, 0)));
        Material walls = new(Shaders.Facade), plain = new(Shaders.Lit);
        var kinds = Enumerable.Range(0, PropKinds).Select(i => Box(0.3f + i * 0.05f, 2)).ToArray();
        for (var i = 0; i < buildings; i++)
            Add(scene, i, 4, Box(3, 5 + i % 10), walls);
        for (var i = 0; i < props; i++)
            Add(scene, i, 2.8f, kinds[i % PropKinds], plain);
    }

    static void Add(Scene scene, int number, float distance, Mesh mesh, Material material)
    {
        var o = scene.Create("Thing");
        // Integer division gives the row. Number 80 at a distance of 4 is column 5 of row 1, so it
        // stands at x = (5 - 37) * 4 = -128 and z = 4.
        o.Transform.Position = new Vector3((number % Columns - Columns / 2) * distance, 0, number / Columns * distance);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = material;
        });
    }

    static Mesh Box(float width, float height)
    {
        var corners = new Vector3[8];
        // The three bits of i choose the side in x, y and z, and the triangle indices rely on this
        // order. Corner 5 (binary 101) is at (width / 2, 0, width / 2), so the box stands on its
        // origin.
        for (var i = 0; i < 8; i++)
            corners[i] = new Vector3(((i & 1) * 2 - 1) * width / 2, (i & 2) / 2 * height, ((i >> 2) * 2 - 1) * width / 2);
        var mesh = new Mesh
        {
            Positions = corners,
            Triangles = [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4],
        };
        mesh.RecalculateBounds();
        return mesh;
    }
}
