namespace Streethaul.Sim.CrowdAnim;

/// <summary>Computes where the poses of a clip are in the animation texture.</summary>
static class ClipPoses
{
    public static int FirstTexel(Vector2 frameOffset) => (int)frameOffset.X * PoseTexture.Height + (int)frameOffset.Y;

    /// <param name="texels">Number of texels for one pose.</param>
    /// <param name="frame">Frame number. Its fraction blends to the next frame.</param>
    public static FigurePose Between(int firstTexel, int frameCount, int texels, float frame)
    {
        var whole = (int)frame;
        return new(firstTexel + whole % frameCount * texels, firstTexel + (whole + 1) % frameCount * texels, frame - whole);
    }

    public static int Nearest(int firstTexel, int frameCount, int texels, float frame) =>
        firstTexel + Math.Min((int)(frame + 0.5f), frameCount - 1) * texels;
}
