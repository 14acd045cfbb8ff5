using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Where a mesh lies in the shared buffers.</summary>
sealed class MeshPlace
{
    public Mesh? Mesh;
    public int Version, FirstVertex, VertexCount, FirstIndex, IndexCount, LastUsed;

    /// <summary>The object that a mesh drawn in a joined call belongs to.</summary>
    public int Row = -1;
}

/// <summary>
/// All meshes in one vertex and one index buffer, so that many are drawn with one call. Copies of meshes that nothing
/// has shown for a while are dropped and made again when needed.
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
    readonly Stack<int> freeSlots = [];
    readonly TextureBuffer<int> rowOfMesh;
    MeshVertex[] scratch = [];
    int frame;

    public MeshHeap(GL gl)
    {
        this.gl = gl;
        vertexArray = gl.GenVertexArray();
        gl.BindVertexArray(vertexArray);
        vertices = new GrowingBuffer<MeshVertex>(gl, BufferTargetARB.ArrayBuffer, 1 << 17);
        indices = new GrowingBuffer<int>(gl, BufferTargetARB.ElementArrayBuffer, 1 << 18);
        MeshVertex.Describe(gl);
        rowOfMesh = new TextureBuffer<int>(gl, SizedInternalFormat.R32i, TextureUnitOf.rowOfMesh);
        rowOfMesh.Reserve(4096);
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
        if ((uint)slot >= (uint)places.Count || places[slot].Mesh != mesh) slot = Find(mesh);
        var place = places[slot];
        if (place.Version != mesh.Version) Upload(mesh, slot, place);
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
        var (vertexCount, indexCount) = (mesh.Positions.Length, mesh.Triangles.Length);
        if (vertexCount != place.VertexCount || indexCount != place.IndexCount)
        {
            Release(place);
            (place.VertexCount, place.IndexCount) = (vertexCount, indexCount);
            place.FirstVertex = vertexSpace.Take(vertexCount);
            place.FirstIndex = indexSpace.Take(indexCount);
        }
        if (scratch.Length < vertexCount) scratch = new MeshVertex[vertexCount * 2];
        MeshVertex.Fill(mesh, slot, scratch.AsSpan(0, vertexCount));
        gl.BindVertexArray(vertexArray);
        if (vertices.Write(place.FirstVertex, scratch.AsSpan(0, vertexCount))) MeshVertex.Describe(gl);
        indices.Write(place.FirstIndex, mesh.Triangles);
        place.Version = mesh.Version;
    }

    void Release(MeshPlace place)
    {
        vertexSpace.Give(place.FirstVertex, place.VertexCount);
        indexSpace.Give(place.FirstIndex, place.IndexCount);
        (place.VertexCount, place.IndexCount) = (0, 0);
    }

    /// <summary>Tells the vertices of a mesh with a single object which row that object has.</summary>
    public void PointTo(Mesh mesh, MeshPlace place, int row)
    {
        if (place.Row == row) return;
        place.Row = row;
        var slot = mesh.RendererSlot;
        if (rowOfMesh.Reserve(slot + 1))
        {
            for (var i = 1; i < places.Count; i++) rowOfMesh.Write(i, [places[i].Row]);
            rowOfMesh.Bind();
        }
        else rowOfMesh.Write(slot, [row]);
    }

    /// <summary>Call once a frame: looks at a few copies and drops what is no longer shown.</summary>
    public void Tidy()
    {
        frame++;
        for (var i = 0; i < 32; i++)
        {
            var slot = 1 + (frame * 32 + i) % places.Count;
            if (slot >= places.Count || places[slot] is not { Mesh: { } mesh } place) continue;
            if (!mesh.IsDestroyed && frame - place.LastUsed < FramesKept) continue;
            Release(place);
            slots.Remove(mesh);
            (place.Mesh, place.Row) = (null, -1);
            freeSlots.Push(slot);
        }
    }
}
