using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A buffer on the graphics card that keeps its content when it grows.</summary>
sealed unsafe class GrowingBuffer<T> where T : unmanaged
{
    readonly GL gl;
    readonly BufferTargetARB target;
    uint id;
    int capacity;

    public GrowingBuffer(GL gl, BufferTargetARB target, int capacity)
    {
        this.gl = gl;
        this.target = target;
        this.capacity = capacity;
        id = Make(capacity);
    }

    uint Make(int count)
    {
        var made = gl.GenBuffer();
        gl.BindBuffer(target, made);
        gl.BufferData(target, (nuint)((long)count * sizeof(T)), null, BufferUsageARB.StaticDraw);
        return made;
    }

    /// <summary>
    /// Writes without waiting for the graphics card, so nothing that is still being drawn may lie in this range. Returns true if the buffer
    /// was replaced by a larger one; vertex arrays then have to be updated.
    /// </summary>
    public bool Write(int first, ReadOnlySpan<T> values)
    {
        if (values.IsEmpty)
            return false;
        var hasGrown = first + values.Length > capacity;
        if (hasGrown)
            Grow(first + values.Length);
        gl.BindBuffer(target, id);
        var to = gl.MapBufferRange(target, (nint)((long)first * sizeof(T)), (nuint)((long)values.Length * sizeof(T)),
            MapBufferAccessMask.WriteBit | MapBufferAccessMask.InvalidateRangeBit | MapBufferAccessMask.UnsynchronizedBit);
        if (to == null)
            throw new InvalidOperationException("The graphics driver has no memory left for a mesh.");
        values.CopyTo(new Span<T>(to, values.Length));
        gl.UnmapBuffer(target);
        return hasGrown;
    }

    void Grow(int needed)
    {
        var old = id;
        var oldCapacity = capacity;
        capacity = Math.Max(needed, capacity * 2);
        id = Make(capacity);
        gl.BindBuffer(BufferTargetARB.CopyReadBuffer, old);
        gl.CopyBufferSubData((GLEnum)BufferTargetARB.CopyReadBuffer, (GLEnum)target, 0, 0, (nuint)((long)oldCapacity * sizeof(T)));
        gl.DeleteBuffer(old);
    }
}
