using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A buffer for vertices or indices that change often. Each write replaces its whole content.</summary>
sealed unsafe class StreamBuffer<T>(GL gl, BufferTargetARB target) where T : unmanaged
{
    readonly uint buffer = gl.GenBuffer();

    public void Bind() => gl.BindBuffer(target, buffer);

    public void Write(ReadOnlySpan<T> values)
    {
        Bind();
        fixed (T* p = values)
            gl.BufferData(target, (nuint)(values.Length * sizeof(T)), p, BufferUsageARB.StreamDraw);
    }
}
