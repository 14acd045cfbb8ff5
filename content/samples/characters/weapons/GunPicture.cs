/*
 * Turns a gun's mesh into a white sprite whose alpha is the gun's silhouette. Of projects the
 * triangles onto a grid of yes-or-no samples, four times finer than the picture in both
 * directions. Cover marks the samples inside each triangle, and ToBytes then averages every block
 * of samples into one pixel's alpha, which smooths the edges.
 */
namespace Streethaul.Content.Samples;

/// <summary>Draws the outline of a gun from the side, as a picture for the interface.</summary>
static class GunPicture
{
    const int Width = 160, Height = 80, Oversampling = 4;

    public static Sprite Of(Mesh gun)
    {
        var covered = new bool[Width * Oversampling, Height * Oversampling];
        // The tighter direction sets the scale for both, so the gun keeps its proportions. The
        // 0.96 leaves a margin that also keeps Cover's unchecked indexes inside the grid: across
        // the width, corners stay between about 12.8 and 627.2 of 640.
        var scale = MathF.Min(Width / gun.Bounds.Size.Z, Height / gun.Bounds.Size.Y) * Oversampling * 0.96f;
        var middle = gun.Bounds.Center;
        Vector2 OnPicture(int corner)
        {
            var place = gun.Positions[corner] - middle;
            // The model's x is dropped. Y is subtracted so that higher points land in rows with
            // lower numbers.
            return new Vector2(Width * Oversampling / 2f + place.Z * scale, Height * Oversampling / 2f - place.Y * scale);
        }
        for (var i = 0; i < gun.Triangles.Length; i += 3)
            Cover(covered, OnPicture(gun.Triangles[i]), OnPicture(gun.Triangles[i + 1]), OnPicture(gun.Triangles[i + 2]));
        return Sprite.Of(new Texture(Width, Height) { Name = gun.Name, HasMipmaps = true, Bytes = ToBytes(covered) });
    }

    static void Cover(bool[,] covered, Vector2 a, Vector2 b, Vector2 c)
    {
        var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var x = (int)min.X; x <= (int)max.X; x++)
            for (var y = (int)min.Y; y <= (int)max.Y; y++)
            {
                var dot = new Vector2(x + 0.5f, y + 0.5f);
                // Triangles may wind either way on the picture, so both signs count as inside. The
                // |= keeps what earlier triangles have covered.
                covered[x, y] |= HaveSameSign(Side(a, b, dot), Side(b, c, dot), Side(c, a, dot));
            }
    }

    static bool HaveSameSign(float a, float b, float c) => a >= 0 && b >= 0 && c >= 0 || a <= 0 && b <= 0 && c <= 0;

    static float Side(Vector2 from, Vector2 to, Vector2 dot) => (to.X - from.X) * (dot.Y - from.Y) - (to.Y - from.Y) * (dot.X - from.X);

    /// <summary>Returns the pixels of the picture. Each is white, and as opaque as the share of it that the gun covers.</summary>
    static byte[] ToBytes(bool[,] covered)
    {
        var bytes = new byte[Width * Height * 4];
        Array.Fill(bytes, (byte)255);
        for (var i = 0; i < Width * Height; i++)
        {
            var count = 0;
            for (var k = 0; k < Oversampling * Oversampling; k++)
                if (covered[i % Width * Oversampling + k % Oversampling, i / Width * Oversampling + k / Oversampling])
                    count++;
            // Only the fourth byte changes, so the colour stays white. With 8 of 16 samples
            // covered, alpha is 8 * 255 / 16 = 127.
            bytes[i * 4 + 3] = (byte)(count * 255 / (Oversampling * Oversampling));
        }
        return bytes;
    }
}
