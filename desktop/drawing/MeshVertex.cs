using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A vertex in the format of the graphics card, with 36 bytes.</summary>
[StructLayout(LayoutKind.Sequential)]
struct MeshVertex
{
    public Vector3 Position;

    /// <summary>
    /// The normal as signed bytes. With 0, the shader calculates it from the triangle. The fourth byte is the index of the vertex's bone.
    /// </summary>
    public uint Normal;
    public uint Color;
    public Vector2 Uv;

    /// <summary>The second texture coordinate, from 0 to 1 in 16 bits each.</summary>
    public uint Uv2;

    /// <summary>The mesh's index, by which the shader finds the object when several meshes are drawn together.</summary>
    public int Slot;

    public static unsafe void Describe(GL gl)
    {
        var size = (uint)sizeof(MeshVertex);
        for (uint i = 0; i < 6; i++)
            gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 4, VertexAttribPointerType.Byte, true, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)16);
        gl.VertexAttribPointer(3, 2, VertexAttribPointerType.Float, false, size, (void*)20);
        gl.VertexAttribPointer(4, 2, VertexAttribPointerType.UnsignedShort, true, size, (void*)28);
        gl.VertexAttribIPointer(5, 1, VertexAttribIType.Int, size, (void*)32);
    }

    public static void Fill(Mesh mesh, int slot, Span<MeshVertex> vertices)
    {
        var normals = mesh.Normals;
        var colors = mesh.Colors;
        var uvs = mesh.Uv;
        var uvs2 = mesh.Uvs[1] ?? [];
        var bones = mesh.Bones;
        for (var i = 0; i < vertices.Length; i++)
        {
            ref var v = ref vertices[i];
            v.Position = mesh.Positions[i];
            v.Normal = i < normals.Length ? Pack(normals[i]) : 0;
            if (i < bones.Length)
                v.Normal |= (uint)bones[i] << 24;
            v.Color = i < colors.Length ? colors[i].ToBytes() : uint.MaxValue;
            v.Uv = i < uvs.Length ? uvs[i] : default;
            v.Uv2 = i < uvs2.Length ? Pack(uvs2[i]) : 0;
            v.Slot = slot;
        }
    }

    static uint Pack(Vector3 n) => Signed(n.X) | Signed(n.Y) << 8 | Signed(n.Z) << 16;

    static uint Signed(float value) => (byte)(sbyte)MathF.Round(float.IsFinite(value) ? Math.Clamp(value, -1, 1) * 127 : 0);

    static uint Pack(Vector2 uv) => (uint)(Math.Clamp(uv.X, 0, 1) * 65535) | (uint)(Math.Clamp(uv.Y, 0, 1) * 65535) << 16;
}
