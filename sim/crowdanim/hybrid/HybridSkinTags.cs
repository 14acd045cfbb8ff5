namespace Streethaul.Sim.CrowdAnim;

/// <summary>Hands out scene objects that show people.</summary>
public interface IHybridSkinFactory
{
    /// <summary>Null for a skin that it doesn't have.</summary>
    SceneObject? Get(int skinIndex);
}

/// <summary>May be shown by a crowd skin as well as by a scene object.</summary>
public struct HybridGPUSkinTag;

public struct HybridGPUSkinData
{
    /// <summary>World time of a change to a scene object that isn't confirmed yet; else 0.</summary>
    public float InitTime;
}

/// <summary>Enabled while a scene object shows the person for sure.</summary>
public struct HybridLegacySkinTag;

/// <summary>Enabled while the person keeps his crowd skin.</summary>
public struct PreventHybridSkinTagTag;

/// <summary>Enabled while a plain scene object stands in for the person, who keeps his own skin.</summary>
public struct HybridShapeTag;
