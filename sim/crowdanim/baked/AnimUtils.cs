namespace Streethaul.Sim.CrowdAnim;

public static class AnimUtils
{
    /// <summary>Returns the hash by which clips are found; -1 without a name.</summary>
    public static int StringToHash(string? name) => string.IsNullOrEmpty(name) ? -1 : NameHash.Of(name);
}
