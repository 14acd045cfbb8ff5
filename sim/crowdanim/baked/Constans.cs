namespace Streethaul.Sim.CrowdAnim;

/// <summary>Names of the crowd material's properties.</summary>
public static class Constans
{
    public const string AnimationTexture = "_AnimTex";
}
