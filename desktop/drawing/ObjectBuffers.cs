using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// The objects' placements and values, and the rows that this frame's views show, where shaders can read them.
/// PERF: what changed goes over whole, into new memory; rewriting parts of a buffer that is still drawn from made frames wait.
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
