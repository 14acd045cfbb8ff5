/*
 * Turns the runs of a view into draw calls, either for depth alone or with full materials. A run
 * is drawn at once as instances, or its mesh is collected by Join until Flush sends all collected
 * meshes together. Collected meshes are drawn with the state at the time of the Flush, so a change
 * of program, material or culling must be preceded by one. Neighbouring runs with the same
 * material therefore need fewer calls.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Draws the objects of a view. Objects with the same mesh are drawn with one instanced call. Meshes with a single object are
/// joined into one call for each material.
/// </summary>
sealed unsafe class RunDrawer(GL gl, MeshHeap meshes, Materials materials)
{
    const int MostJoined = 4096;

    readonly ObjectProgram
        depth = new(gl, "depth.glsl"),
        figureDepth = new(gl, "depth.glsl", "SKINNED"),
        wreckDepth = new(gl, "depth.glsl", "PIERCED");
    /// <summary>
    /// The three arrays run in parallel: entry i holds a mesh's number of indices, the byte offset
    /// of its first index, and its first vertex.
    /// </summary>
    readonly uint[] counts = new uint[MostJoined];
    readonly nint[] starts = new nint[MostJoined];
    readonly int[] bases = new int[MostJoined];
    int[] rows = [];
    int joined;
    bool isDoubleSided;
    ObjectProgram program = null!;

    /// <summary>Counts the draw calls. The renderer sets it to 0 in each frame.</summary>
    public int Calls;

    public GroundMarks Marks { get; } = new(gl);

    public void DrawDepth(Picture picture, View view)
    {
        rows = picture.Rows;
        program = depth;
        depth.Use();
        SetDoubleSided(false);
        Material? figures = null;
        foreach (var run in view.Runs)
        {
            var material = run.Batch.Material;
            var needed = DepthProgramOf(material.Shader);
            // For depth, a change of material matters just for figures, whose picture must be
            // bound. Two materials with the plain depth program can share a joined call, whereas
            // two figure materials can't.
            if (needed != program || needed == figureDepth && material != figures)
            {
                // Must come before the new program is assigned, since Flush sets the row on the
                // current one.
                Flush();
                program = needed;
                program.Use();
                if (needed == figureDepth)
                    materials.BindPicture(figures = material);
            }
            SetDoubleSided(material.IsDoubleSided || run.Batch.HasTwoSidedShadow);
            Draw(run);
        }
        Flush();
    }

    ObjectProgram DepthProgramOf(Shader shader) =>
        shader == Shaders.Figure ? figureDepth : shader == Shaders.Wreck ? wreckDepth : depth;

    public void Draw(Picture picture, View view, bool transparent, bool withShadows)
    {
        rows = picture.Rows;
        Material? material = null;
        var runs = CollectionsMarshal.AsSpan(view.Runs);
        // Solid runs stand first in the list. With 10 runs and SolidRuns at 7, the solid part is 0
        // to 6 and the transparent part 7 to 9.
        foreach (ref readonly var run in transparent ? runs[view.SolidRuns..] : runs[..view.SolidRuns])
        {
            if (run.Batch.Material != material)
            {
                Flush();
                material = run.Batch.Material;
                SetDoubleSided(material.IsDoubleSided);
                if (transparent)
                    SetBlending(material);
                Marks.Prepare(material);
                program = materials.Use(material, withShadows);
            }
            Draw(run);
        }
        Flush();
        Marks.End();
    }

    /// <summary>
    /// With a source of 0.5 over 0.4, a light pool gives 0.5 * 0.4 + 0.4 = 0.6, so it brightens in
    /// proportion to the ground. A beam gives 0.5 * 0.6 + 0.4 = 0.7 and approaches 1 without
    /// passing it. A halo adds its colour times alpha, and the others mix by alpha.
    /// </summary>
    void SetBlending(Material material)
    {
        if (material.Shader == Shaders.LightPool)
            gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.One);
        else if (material.Shader == Shaders.Beam)
            gl.BlendFunc(BlendingFactor.OneMinusDstColor, BlendingFactor.One);
        else
            gl.BlendFunc(BlendingFactor.SrcAlpha, material.Shader == Shaders.Halo ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    void SetDoubleSided(bool value)
    {
        if (isDoubleSided == value)
            return;
        Flush();
        isDoubleSided = value;
        if (value)
            gl.Disable(EnableCap.CullFace);
        else
            gl.Enable(EnableCap.CullFace);
    }

    void Draw(in Run run)
    {
        var place = meshes.Of(run.Batch.Mesh);
        if (place.IndexCount == 0)
            return;
        // In a joined call the shader finds the object through the mesh, so the mesh must have a
        // single user and point to this run's row. Otherwise it would appear with another object's
        // data.
        if (run.Batch.Users == 1 && place.Row == rows[run.First])
        {
            Join(place);
            return;
        }
        program.SetFirstRow(run.First);
        // The start is given in bytes, so index 100 lies at 400. The first vertex is added to each
        // index, which lets a mesh count its vertices from 0.
        gl.DrawElementsInstancedBaseVertex(PrimitiveType.Triangles, (uint)place.IndexCount, DrawElementsType.UnsignedInt,
            (void*)((nint)place.FirstIndex * sizeof(int)), (uint)run.Count, place.FirstVertex);
        Calls++;
    }

    void Join(MeshPlace place)
    {
        if (joined == MostJoined)
            Flush();
        counts[joined] = (uint)place.IndexCount;
        starts[joined] = (nint)place.FirstIndex * sizeof(int);
        bases[joined++] = place.FirstVertex;
    }

    void Flush()
    {
        // Callers may flush with nothing collected, even before a program has been chosen.
        if (joined == 0)
            return;
        program.SetFirstRow(-1);
        fixed (uint* c = counts)
        fixed (nint* s = starts)
        fixed (int* b = bases)
            gl.MultiDrawElementsBaseVertex(PrimitiveType.Triangles, c, DrawElementsType.UnsignedInt, (void**)s, (uint)joined, b);
        joined = 0;
        // A joined call counts once, whether it holds 1 mesh or 4096.
        Calls++;
    }
}
