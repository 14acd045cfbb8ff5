using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// An array that shaders read by index. It can be replaced once a frame. PERF: it uses several buffers in turn, so that writing never waits
/// for frames that still read the last one, and the driver needn't allocate new memory each time.
/// </summary>
sealed unsafe class TextureBuffer<T> where T : unmanaged
{
    const int Copies = FrameFences.FramesInFlight, LeastCapacity = 1024;

    readonly GL gl;
    readonly SizedInternalFormat format;
    readonly TextureUnitOf unit;
    readonly uint[] buffers = new uint[Copies], textures = new uint[Copies];
    readonly int[] capacities = new int[Copies];
    int current;

    public TextureBuffer(GL gl, SizedInternalFormat format, TextureUnitOf unit)
    {
        this.gl = gl;
        this.format = format;
        this.unit = unit;
        for (var i = 0; i < Copies; i++)
        {
            buffers[i] = gl.GenBuffer();
            textures[i] = gl.GenTexture();
        }
    }

    public void Replace(ReadOnlySpan<T> values)
    {
        current = (current + 1) % Copies;
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffers[current]);
        if (values.Length > capacities[current] || capacities[current] == 0)
            Grow(values.Length);
        if (values.IsEmpty)
            return;
        var to = gl.MapBufferRange(BufferTargetARB.TextureBuffer, 0, (nuint)(values.Length * sizeof(T)),
            MapBufferAccessMask.WriteBit | MapBufferAccessMask.InvalidateRangeBit | MapBufferAccessMask.UnsynchronizedBit);
        if (to == null)
            return;
        values.CopyTo(new Span<T>(to, values.Length));
        gl.UnmapBuffer(BufferTargetARB.TextureBuffer);
    }

    void Grow(int count)
    {
        var capacity = capacities[current] = Math.Max(count * 3 / 2, LeastCapacity);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(capacity * sizeof(T)), null, BufferUsageARB.StreamDraw);
        Bind();
        gl.TexBuffer(TextureTarget.TextureBuffer, format, buffers[current]);
    }

    public void Bind()
    {
        gl.ActiveTexture(TextureUnit.Texture0 + (int)unit);
        gl.BindTexture(TextureTarget.TextureBuffer, textures[current]);
    }
}
