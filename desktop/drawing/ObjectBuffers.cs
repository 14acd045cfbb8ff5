using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// The matrices and values of all objects, and the rows of those that are visible in this frame, for the shaders. PERF: after a change,
/// everything is copied to new memory. Changing parts of a buffer that was still being read made frames wait.
/// </summary>
sealed class ObjectBuffers(GL gl)
{
    readonly TextureBuffer<ObjectData> objects = new(gl, SizedInternalFormat.Rgba32ui, TextureUnitOf.objects);
    readonly TextureBuffer<int> rows = new(gl, SizedInternalFormat.R32i, TextureUnitOf.rows);
    int version = -1;

    public void Upload(Picture picture)
    {
        var table = picture.Objects;
        if (version != table.Version)
            objects.Replace(table.Data);
        version = table.Version;
        rows.Replace(picture.Rows.AsSpan(0, picture.RowCount));
    }

    public void Bind()
    {
        objects.Bind();
        rows.Bind();
    }
}
