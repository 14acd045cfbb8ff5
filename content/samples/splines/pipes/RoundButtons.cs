/*
 * Computes the pictures of three buttons when the class is first used. A sign is a test on
 * coordinates from -1 to 1, with y upwards, and the private Draw methods evaluate it once per
 * pixel. Each button gets three sprites that differ only in the colour of the face.
 */
using Streethaul.Splines.Examples;

namespace Streethaul.Content.Samples;

/// <summary>Draws round buttons with a sign, pixel by pixel.</summary>
static class RoundButtons
{
    const int Size = 64;

    public static readonly ButtonSprites
        Plus = Draw((x, y) => (MathF.Abs(x) < 0.11f && MathF.Abs(y) < 0.5f) || (MathF.Abs(y) < 0.11f && MathF.Abs(x) < 0.5f)),
        Up = Draw((x, y) => IsArrow(x, y)), Down = Draw((x, y) => IsArrow(x, -y));

    /// <summary>
    /// A band round the line y = 0.28 - |x|, cut off at the sides. At x = 0 it covers y from 0.13
    /// to 0.43, and at x = 0.4 from -0.27 to 0.03.
    /// </summary>
    static bool IsArrow(float x, float y) => MathF.Abs(y - 0.28f + MathF.Abs(x)) < 0.15f && MathF.Abs(x) < 0.48f;

    static ButtonSprites Draw(Func<float, float, bool> isSign) =>
        new(Draw(isSign, Look.Accent), Draw(isSign, Color.Lerp(Look.Accent, Color.White, 0.5f)), Draw(isSign, Look.Accent * 0.7f));

    static Sprite Draw(Func<float, float, bool> isSign, Color face)
    {
        var bytes = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            // The first row of pixels is at the top.
            var (x, y) = (2 * (i % Size + 0.5f) / Size - 1, 1 - 2 * (i / Size + 0.5f) / Size);
            // Distance to the rim in pixels, limited to 0 to 1. Half a pixel inside the rim gives
            // an alpha of 0.5, which smooths the edge.
            var edge = Math.Clamp((1 - new Vector2(x, y).Length()) * Size / 2, 0, 1);
            var color = isSign(x, y) ? Look.Dark : face;
            bytes[i * 4] = (byte)(color.R * 255);
            bytes[i * 4 + 1] = (byte)(color.G * 255);
            bytes[i * 4 + 2] = (byte)(color.B * 255);
            bytes[i * 4 + 3] = (byte)(edge * 255);
        }
        return Sprite.Of(new Texture(Size, Size) { Bytes = bytes });
    }
}
