namespace Streethaul.Sim.CrowdAnim;

/// <summary>The crowd material's properties.</summary>
public static class Constans
{
    public const string AnimationTexture = "_AnimTex";
}
