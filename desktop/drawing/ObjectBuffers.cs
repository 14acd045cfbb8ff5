using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>The objects' placements and values, and the rows that this frame's views show, where shaders can read them.</summary>
sealed class ObjectBuffers(GL gl)
{
    readonly TextureBuffer<ObjectData> objects = new(gl, SizedInternalFormat.Rgba32ui, TextureUnitOf.objects);
    readonly TextureBuffer<int> rows = new(gl, SizedInternalFormat.R32i, TextureUnitOf.rows);

    public void Upload(Picture picture)
    {
        var table = picture.Objects;
        if (objects.Reserve(Math.Max(1, table.Count))) table.MarkAllChanged();
        var page = 0;
        while (table.TakeChanges(ref page, out var first, out var count)) objects.Write(first, table.Data.Slice(first, count));
        rows.Replace(picture.Rows.AsSpan(0, picture.RowCount));
    }

    public void Bind()
    {
        objects.Bind();
        rows.Bind();
    }
}
