using System.Numerics;

namespace Streethaul.Shell;

/// <summary>A texture that tells how much dirt is left on each part of the truck, as a 16-bit value for each texel.</summary>
public sealed class WearMask
{
    public const int Size = 1024;

    const int BrushSize = 8, HalfBrush = BrushSize / 2;

    /// <summary>Amount by which the middle of the brush lowers a texel's value.</summary>
    const int pixelFrameClean = 2184;

    /// <summary>A texel with a lower value has no visible dirt left.</summary>
    const int MinDirt = 2560;

    /// <summary>The dirt of a completely dirty truck: the sum of the texels' values, divided by 256.</summary>
    const long cleanRange = 14375331;

    /// <summary>The dirt that is left on the truck, in the unit of <see cref="cleanRange"/>.</summary>
    long cleaningValue;
    int firstRow, lastRow;

    public readonly Texture Texture = new(Size, Size, TextureFormat.R16) { Name = "WearMask", Bytes = new byte[Size * Size * 2] };

    public WearMask() => Reset();

    public float CleanRatio => Math.Clamp(1 - (float)cleaningValue / cleanRange, 0, 1);

    public void Reset()
    {
        Texture.Bytes.AsSpan().Fill(0xFF);
        Texture.Changed();
        firstRow = Size;
        lastRow = -1;
    }

    public void Begin(float wear) => cleaningValue = (long)(wear * cleanRange);

    /// <summary>Lowers the dirt round a point of the texture, most in the middle of the brush.</summary>
    public void Brush(Vector2 uv)
    {
        var (x, y) = ((int)MathF.Floor(uv.X * Size), (int)MathF.Floor(uv.Y * Size));
        for (var j = Math.Max(-HalfBrush, -y); j < HalfBrush && y + j < Size; j++)
            for (var i = Math.Max(-HalfBrush, -x); i < HalfBrush && x + i < Size; i++)
                Lower(2 * (x + i + Size * (y + j)), (Share(i) + Share(j)) / 2);
        firstRow = Math.Min(firstRow, Math.Max(0, y - HalfBrush));
        lastRow = Math.Max(lastRow, Math.Min(Size - 1, y + HalfBrush));
    }

    static float Share(int offset) => (HalfBrush - Math.Abs(offset)) / (float)HalfBrush;

    void Lower(int at, float share)
    {
        var bytes = Texture.Bytes;
        var value = bytes[at] | bytes[at + 1] << 8;
        if (value < MinDirt)
            return;
        var amount = (int)(share * pixelFrameClean);
        value -= amount;
        bytes[at] = (byte)value;
        bytes[at + 1] = (byte)(value >> 8);
        cleaningValue -= amount >> 8;
    }

    /// <summary>Uploads only the rows that have changed.</summary>
    public void Upload()
    {
        if (firstRow <= lastRow)
            Texture.Changed(firstRow, lastRow);
        firstRow = Size;
        lastRow = -1;
    }
}
