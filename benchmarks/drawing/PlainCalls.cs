/*
 * Draws boxes with one shared program and, for each of them, a vertex array, two uniforms and an
 * indexed call. The constructor makes the program and all arrays, after which Draw can run any
 * number of times. Both need the OpenGL context to be current on the calling thread.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Bench;

/// <summary>Draws each object with its own arrays, position and colour in a separate call, as a baseline for the renderer.</summary>
sealed unsafe class PlainCalls
{
    const string Vertex = """
        #version 330 core
        layout(location = 0) in vec3 position;
        uniform mat4 place;
        void main() { gl_Position = place * vec4(position, 1); }
        """;
    const string Fragment = """
        #version 330 core
        uniform vec4 tint;
        out vec4 color;
        void main() { color = tint; }
        """;

    readonly GL gl;
    readonly int place, tint;
    readonly uint program;
    readonly uint[] arrays;

    public PlainCalls(GL gl, int count)
    {
        this.gl = gl;
        program = gl.CreateProgram();
        Attach(ShaderType.VertexShader, Vertex);
        Attach(ShaderType.FragmentShader, Fragment);
        gl.LinkProgram(program);
        // Uniform locations exist only once the program is linked, and linking needs both shaders
        // attached.
        place = gl.GetUniformLocation(program, "place");
        tint = gl.GetUniformLocation(program, "tint");
        arrays = [.. Enumerable.Range(0, count).Select(_ => Box())];
    }

    uint Box()
    {
        var array = gl.GenVertexArray();
        // Bound first, because the vertex array records the index buffer and the attribute layout
        // that are set while it is bound.
        gl.BindVertexArray(array);
        // Eight corners of three floats, all zero. The triangles have no area, so the time is that
        // of the calls and not of filling pixels.
        Fill(BufferTargetARB.ArrayBuffer, new float[24]);
        Fill(BufferTargetARB.ElementArrayBuffer, [.. Enumerable.Range(0, 36).Select(i => i % 8)]);
        gl.EnableVertexAttribArray(0);
        // Refers to the buffer that is bound as ArrayBuffer at this moment. The stride of 12 bytes
        // is three floats.
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, 12, null);
        return array;
    }

    void Fill<T>(BufferTargetARB target, T[] values) where T : unmanaged
    {
        gl.BindBuffer(target, gl.GenBuffer());
        // BufferData copies the values before it returns, so the array needs to stay pinned only
        // for this call.
        fixed (T* p = values)
            gl.BufferData(target, (nuint)(values.Length * sizeof(T)), p, BufferUsageARB.StaticDraw);
    }

    void Attach(ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        gl.AttachShader(program, shader);
    }

    public void Draw()
    {
        gl.UseProgram(program);
        for (var i = 0; i < arrays.Length; i++)
        {
            var matrix = Matrix4x4.CreateTranslation(i % 60, 0, i / 60f);
            gl.BindVertexArray(arrays[i]);
            // The matrix has its translation in the last row. OpenGL reads it by columns without
            // transposing, which suits the shader's place * vector.
            gl.UniformMatrix4(place, 1, false, (float*)&matrix);
            gl.Uniform4(tint, 1, 1, i / 5000f, 1);
            gl.DrawElements(PrimitiveType.Triangles, 36, DrawElementsType.UnsignedInt, null);
        }
    }
}
