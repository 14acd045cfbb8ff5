/*
 * Compares the current inputs with those of the last build in each frame, and builds only if they
 * differ. New heights are reported by the terrain's event, which merely raises version, so several
 * changes between two frames cost one build. The mesh is created once, refilled by each build and
 * destroyed with the component.
 */
namespace Streethaul.Splines.Examples;

/// <summary>Builds walls along the four sides of a terrain, down to a fixed height. They are rebuilt when the terrain changes.</summary>
public sealed class TerrainWall : SceneComponent
{
    /// <summary>If it is null, the first terrain in the scene is used.</summary>
    public Terrain? terrain;

    /// <summary>The height of the lower edge in world space.</summary>
    public float endYPoint = -50;
    public Material Material = null!;

    public Color TopColor = Color.White, BottomColor = Color.White;

    Mesh? mesh;
    int version;
    (int Version, float EndYPoint, Terrain Terrain, int Resolution) built;
    Terrain? watched;

    protected override void TurnedOn()
    {
        terrain ??= Host.FindAll<Terrain>().FirstOrDefault();
        mesh ??= new Mesh { Name = "TerrainWall" };
        var shown = Object.GetOrAdd<MeshRenderer>();
        shown.Mesh = mesh;
        shown.Material = Material;
        MarkDirty();
    }

    /// <summary>
    /// Needed after a change that the comparison in EachFrame can't see, such as new colours or a
    /// moved terrain.
    /// </summary>
    public void MarkDirty() => version++;

    void HeightmapChanged(Terrain changed) => MarkDirty();

    protected override void EachFrame()
    {
        if (terrain is not { Resolution: > 1 })
            return;
        var now = (version, endYPoint, terrain, terrain.Resolution);
        if (now == built)
            return;
        built = now;
        Watch(terrain);
        Build(terrain);
    }

    /// <summary>
    /// Moves the subscription to another terrain, or ends it on null, so that at most one is
    /// subscribed to.
    /// </summary>
    void Watch(Terrain? next)
    {
        if (watched == next)
            return;
        if (watched is not null)
            watched.HeightmapChanged -= HeightmapChanged;
        if (next is not null)
            next.HeightmapChanged += HeightmapChanged;
        watched = next;
    }

    void Build(Terrain of)
    {
        var last = of.Resolution - 1;
        // The job computes positions in world space, but the mesh is relative to this object.
        Matrix4x4.Invert(Transform.World, out var toLocal);
        var job = new TerrainWallJob(of.Resolution)
        {
            edgeBottom = Edge(of, k => of.GetHeight(k, 0)), edgeTop = Edge(of, k => of.GetHeight(k, last)),
            edgeLeft = Edge(of, k => of.GetHeight(0, k)), edgeRight = Edge(of, k => of.GetHeight(last, k)),
            terrainPosition = of.Transform.Position, terrainSize = new(of.Size.X, of.Size.Z),
            endYPoint = endYPoint, worldToLocalMatrix = toLocal,
        };
        JobRun.Start(job.Execute, job.QuadCount, isWaitedFor: true).Complete();
        mesh!.Positions = job.vertices;
        mesh.Normals = job.normals;
        mesh.Uv = job.uv;
        mesh.Triangles = job.triangles;
        // The first two vertices of each quad are the upper ones.
        mesh.Colors = [.. Enumerable.Range(0, job.vertices.Length).Select(i => i % 4 < 2 ? TopColor : BottomColor)];
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    /// <summary>
    /// World heights along one side: with the terrain at y = 2, a Size.Y of 20 and a sample of 0.5,
    /// the result is 12.
    /// </summary>
    static float[] Edge(Terrain of, Func<int, float> sample) =>
        [.. Enumerable.Range(0, of.Resolution).Select(k => of.Transform.Position.Y + of.Size.Y * sample(k))];

    protected override void TurnedOff()
    {
        Watch(null);
        // The empty record holds no terrain, so the next frame with a usable one builds again.
        built = default;
    }

    protected override void Removed() => mesh?.Destroy();
}
