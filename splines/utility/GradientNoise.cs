namespace Streethaul.Splines;

/// <summary>Smooth two-dimensional noise with values of about 0 to 1. It repeats itself after 256 cells.</summary>
static class GradientNoise
{
    static readonly byte[] shuffled = Shuffle();

    static byte[] Shuffle()
    {
        var numbers = new byte[256];
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = (byte)i;
        new Random(1).Shuffle(numbers);
        return numbers;
    }

    public static float At(float x, float y)
    {
        var (cellX, cellY) = (MathF.Floor(x), MathF.Floor(y));
        var column = (int)cellX;
        var row = (int)cellY;
        var u = x - cellX;
        var v = y - cellY;
        var (fadeU, fadeV) = (Fade(u), Fade(v));
        var near = float.Lerp(Slope(column, row, u, v), Slope(column + 1, row, u - 1, v), fadeU);
        var far = float.Lerp(Slope(column, row + 1, u, v - 1), Slope(column + 1, row + 1, u - 1, v - 1), fadeU);
        return float.Lerp(near, far, fadeV) * 0.7f + 0.5f;
    }

    static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    /// <summary>The height of a sloping plane through a corner of the cell. There are eight possible directions of the slope.</summary>
    static float Slope(int column, int row, float x, float y)
    {
        var direction = shuffled[(shuffled[column & 255] + row) & 255] & 7;
        var (a, b) = direction < 4 ? (x, y) : (y, x);
        return ((direction & 1) == 0 ? a : -a) + ((direction & 2) == 0 ? b : -b) * 0.5f;
    }
}
