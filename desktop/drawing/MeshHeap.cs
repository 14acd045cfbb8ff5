using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>The position of a mesh in the shared buffers.</summary>
sealed class MeshPlace
{
    public Mesh? Mesh;
    public int Version, FirstVertex, VertexCount, FirstIndex, IndexCount, LastUsed;

    /// <summary>The row of the object to which the mesh belongs, if it is drawn in a joined call.</summary>
    public int Row = -1;
    public int ClaimedInFrame;
}

/// <summary>
/// Keeps all meshes in one vertex buffer and one index buffer, so that many can be drawn with one call. Meshes that haven't been visible
/// for a while are removed, and are uploaded again when needed.
/// </summary>
sealed unsafe class MeshHeap
{
    const int FramesKept = 900;

    readonly GL gl;
    readonly uint vertexArray;
    readonly GrowingBuffer<MeshVertex> vertices;
    readonly GrowingBuffer<int> indices;
    readonly FreeList vertexSpace = new(), indexSpace = new();
    readonly List<MeshPlace> places = [new MeshPlace()];
    readonly Dictionary<Mesh, int> slots = [];
    readonly Stack<int> freeSlots = new(1024);
    readonly Queue<(int Frame, (int First, int Count) Vertices, (int First, int Count) Indices)> released = [];
    readonly TextureBuffer<int> rowOfMesh;
    MeshVertex[] scratch = [];
    int[] rows = new int[1024];
    bool haveRowsChanged = true;
    int frame = 1;

    public MeshHeap(GL gl)
    {
        this.gl = gl;
        vertexArray = gl.GenVertexArray();
        gl.BindVertexArray(vertexArray);
        vertices = new GrowingBuffer<MeshVertex>(gl, BufferTargetARB.ArrayBuffer, 1 << 17);
        indices = new GrowingBuffer<int>(gl, BufferTargetARB.ElementArrayBuffer, 1 << 18);
        MeshVertex.Describe(gl);
        rowOfMesh = new TextureBuffer<int>(gl, SizedInternalFormat.R32i, TextureUnitOf.rowOfMesh);
    }

    public void Bind()
    {
        gl.BindVertexArray(vertexArray);
        rowOfMesh.Bind();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public MeshPlace Of(Mesh mesh)
    {
        var slot = mesh.RendererSlot;
        if ((uint)slot >= (uint)places.Count || places[slot].Mesh != mesh)
            slot = Find(mesh);
        var place = places[slot];
        if (place.Version != mesh.Version)
            Upload(mesh, slot, place);
        place.LastUsed = frame;
        return place;
    }

    int Find(Mesh mesh)
    {
        if (!slots.TryGetValue(mesh, out var slot))
        {
            if (!freeSlots.TryPop(out slot))
            {
                slot = places.Count;
                places.Add(new MeshPlace());
            }
            places[slot].Mesh = mesh;
            places[slot].Version = mesh.Version - 1;
            slots[mesh] = slot;
        }
        return mesh.RendererSlot = slot;
    }

    void Upload(Mesh mesh, int slot, MeshPlace place)
    {
        var vertexCount = mesh.Positions.Length;
        var indexCount = mesh.Triangles.Length;
        Release(place);
        place.VertexCount = vertexCount;
        place.IndexCount = indexCount;
        place.FirstVertex = vertexSpace.Reserve(vertexCount);
        place.FirstIndex = indexSpace.Reserve(indexCount);
        if (scratch.Length < vertexCount)
            scratch = new MeshVertex[vertexCount * 2];
        MeshVertex.Fill(mesh, slot, scratch.AsSpan(0, vertexCount));
        gl.BindVertexArray(vertexArray);
        if (vertices.Write(place.FirstVertex, scratch.AsSpan(0, vertexCount)))
            MeshVertex.Describe(gl);
        indices.Write(place.FirstIndex, mesh.Triangles);
        place.Version = mesh.Version;
    }

    /// <summary>Frees a mesh's memory later, since the graphics card may still read it for the last frames.</summary>
    void Release(MeshPlace place)
    {
        if (place.VertexCount + place.IndexCount > 0)
            released.Enqueue((frame, (place.FirstVertex, place.VertexCount), (place.FirstIndex, place.IndexCount)));
        place.VertexCount = 0;
        place.IndexCount = 0;
    }

    void ReleaseOldMemory()
    {
        while (released.TryPeek(out var old) && frame - old.Frame > FrameFences.FramesInFlight)
        {
            released.Dequeue();
            vertexSpace.Release(old.Vertices.First, old.Vertices.Count);
            indexSpace.Release(old.Indices.First, old.Indices.Count);
        }
    }

    /// <summary>
    /// Sets for each mesh with a single object the row of that object. Call it before drawing. If two objects use a mesh with
    /// different materials, the first one counts.
    /// </summary>
    public void PointToRows(Picture picture)
    {
        foreach (var view in picture.Shadows)
            PointToRows(picture, view);
        foreach (var view in picture.Views)
            PointToRows(picture, view);
        if (picture.Plan.IsNew)
            PointToRows(picture, picture.Plan.View);
        if (haveRowsChanged)
            rowOfMesh.Replace(rows);
        haveRowsChanged = false;
    }

    void PointToRows(Picture picture, View view)
    {
        foreach (var run in view.Runs)
        {
            if (run.Batch.Users != 1)
                continue;
            var place = Of(run.Batch.Mesh);
            if (place.ClaimedInFrame == frame)
                continue;
            place.ClaimedInFrame = frame;
            var row = picture.Rows[run.First];
            if (place.Row == row)
                continue;
            var slot = run.Batch.Mesh.RendererSlot;
            if (slot >= rows.Length)
                Array.Resize(ref rows, slot * 2);
            rows[slot] = place.Row = row;
            haveRowsChanged = true;
        }
    }

    /// <summary>Checks a few meshes, and removes those that are no longer visible. Call it once a frame.</summary>
    public void Tidy()
    {
        frame++;
        ReleaseOldMemory();
        for (var i = 0; i < 32; i++)
        {
            var slot = 1 + (frame * 32 + i) % places.Count;
            if (slot >= places.Count || places[slot] is not { Mesh: { } mesh } place)
                continue;
            if (!mesh.IsDestroyed && frame - place.LastUsed < FramesKept)
                continue;
            Release(place);
            slots.Remove(mesh);
            place.Mesh = null;
            place.Row = -1;
            freeSlots.Push(slot);
        }
    }
}
