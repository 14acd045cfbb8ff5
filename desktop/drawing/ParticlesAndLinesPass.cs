/*
 * Draws particles as instanced strips of four corners, then the debug faces and lines, which share
 * one buffer and one program. The constructor records both vertex layouts in vertex arrays, and
 * Draw writes the frame's data into the buffers just before drawing it. Culling is switched off
 * around the draw calls and on again after them, while blending and depth state are left as the
 * caller set them.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Draws particles, and the lines and shapes of <see cref="DebugDraw"/>.</summary>
sealed unsafe class ParticlesAndLinesPass
{
    readonly GL gl;
    readonly ShaderProgram particleProgram, lineProgram;
    readonly StreamBuffer<ParticleSprite> particles;
    readonly StreamBuffer<LineVertex> lines;
    readonly uint particleArray, lineArray;

    public ParticlesAndLinesPass(GL gl)
    {
        this.gl = gl;
        particleProgram = new ShaderProgram(gl, "particles.glsl");
        lineProgram = new ShaderProgram(gl, "lines.glsl");
        particles = new StreamBuffer<ParticleSprite>(gl, BufferTargetARB.ArrayBuffer);
        lines = new StreamBuffer<LineVertex>(gl, BufferTargetARB.ArrayBuffer);

        // VertexAttribPointer remembers the buffer that is bound when it is called, so the buffer
        // must be bound after its vertex array and before Describe.
        gl.BindVertexArray(particleArray = gl.GenVertexArray());
        particles.Bind();
        var size = (uint)sizeof(ParticleSprite);
        // The offsets count bytes: four floats end at 16, three more end at 28, and there the four
        // single bytes begin.
        Describe(0, 4, VertexAttribPointerType.Float, size, 0, perInstance: true);
        Describe(1, 3, VertexAttribPointerType.Float, size, 16, perInstance: true);
        Describe(2, 4, VertexAttribPointerType.UnsignedByte, size, 28, perInstance: true);

        gl.BindVertexArray(lineArray = gl.GenVertexArray());
        lines.Bind();
        size = (uint)sizeof(LineVertex);
        Describe(0, 3, VertexAttribPointerType.Float, size, 0, perInstance: false);
        Describe(1, 4, VertexAttribPointerType.UnsignedByte, size, 12, perInstance: false);
    }

    void Describe(uint place, int count, VertexAttribPointerType type, uint size, int offset, bool perInstance)
    {
        gl.EnableVertexAttribArray(place);
        // Byte values are normalised, so 255 reaches the shader as 1. Floats arrive unchanged.
        gl.VertexAttribPointer(place, count, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        if (perInstance)
            gl.VertexAttribDivisor(place, 1);
    }

    /// <summary>Draws everything. Blending must be on, and the data of the view must be set.</summary>
    public void Draw(Picture picture, View view)
    {
        // With depth writing off, as the renderer has it here, what is drawn later covers what
        // came before: lines over faces, and faces over particles.
        if (picture.ParticleCount > 0)
            DrawParticles(picture, view);
        if (picture.Faces.Count > 0)
            DrawShapes(picture.Faces, PrimitiveType.Triangles);
        if (picture.Lines.Count > 0)
            DrawShapes(picture.Lines, PrimitiveType.Lines);
    }

    void DrawParticles(Picture picture, View view)
    {
        gl.BindVertexArray(particleArray);
        particles.Write(picture.Particles.AsSpan(0, picture.ParticleCount));
        particleProgram.Use();
        // Turns the X and Y axes by the camera's rotation, which gives its right and up in the
        // world. Without rotation they are (1, 0, 0) and (0, 1, 0).
        particleProgram.Set("right", new Vector4(Vector3.Transform(Vector3.UnitX, view.Rotation), 0));
        particleProgram.Set("up", new Vector4(Vector3.Transform(Vector3.UnitY, view.Rotation), 0));
        gl.Disable(EnableCap.CullFace);
        // All attributes advance once per instance, so the four corners of a sprite read the same
        // data and differ just by their vertex number.
        gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)picture.ParticleCount);
        gl.Enable(EnableCap.CullFace);
    }

    void DrawShapes(List<LineVertex> vertices, PrimitiveType kind)
    {
        gl.Disable(EnableCap.CullFace);
        gl.BindVertexArray(lineArray);
        // The span looks straight into the list's array, so the list mustn't grow until the data
        // is written.
        lines.Write(CollectionsMarshal.AsSpan(vertices));
        lineProgram.Use();
        gl.DrawArrays(kind, 0, (uint)vertices.Count);
        gl.Enable(EnableCap.CullFace);
    }
}
