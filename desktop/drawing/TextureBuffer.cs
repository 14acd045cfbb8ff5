using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>An array that shaders read by index.</summary>
sealed unsafe class TextureBuffer<T> where T : unmanaged
{
    readonly GL gl;
    readonly uint buffer, texture;
    readonly SizedInternalFormat format;
    readonly TextureUnitOf unit;

    public TextureBuffer(GL gl, SizedInternalFormat format, TextureUnitOf unit)
    {
        (this.gl, this.format, this.unit) = (gl, format, unit);
        buffer = gl.GenBuffer();
        texture = gl.GenTexture();
    }

    public int Capacity { get; private set; }

    /// <summary>Makes room; what was there before is lost when this returns true.</summary>
    public bool Reserve(int count)
    {
        if (count <= Capacity) return false;
        Capacity = Math.Max(count, Math.Max(1024, Capacity * 2));
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(Capacity * sizeof(T)), null, BufferUsageARB.DynamicDraw);
        gl.ActiveTexture(TextureUnit.Texture0 + (int)unit);
        gl.BindTexture(TextureTarget.TextureBuffer, texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, format, buffer);
        return true;
    }

    public void Write(int first, ReadOnlySpan<T> values)
    {
        if (values.IsEmpty) return;
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        fixed (T* p = values) gl.BufferSubData(BufferTargetARB.TextureBuffer, first * sizeof(T), (nuint)(values.Length * sizeof(T)), p);
    }

    /// <summary>Writes a whole new content without waiting for frames that still read the old one.</summary>
    public void Replace(ReadOnlySpan<T> values)
    {
        if (!Reserve(values.Length)) gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(Capacity * sizeof(T)), null, BufferUsageARB.StreamDraw);
        Write(0, values);
    }

    public void Bind()
    {
        gl.ActiveTexture(TextureUnit.Texture0 + (int)unit);
        gl.BindTexture(TextureTarget.TextureBuffer, texture);
    }
}
