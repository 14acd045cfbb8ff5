namespace Streethaul.Sim.CrowdAnim;

/// <summary>Provides the scene objects for pedestrians.</summary>
public interface IHybridSkinFactory
{
    /// <summary>Returns null if there is no object for the skin.</summary>
    SceneObject? Get(int skinIndex);
}

/// <summary>Marks pedestrians who can be shown by a crowd skin or by a scene object.</summary>
public struct HybridGPUSkinTag;

public struct HybridGPUSkinData
{
    /// <summary>World time at which the change to a scene object began; 0 once it is finished.</summary>
    public float InitTime;
}

/// <summary>
/// Enabled while the pedestrian is to be shown by a scene object. When one replaces his crowd skin, this is enabled after the change.
/// </summary>
public struct HybridLegacySkinTag;

/// <summary>Enabled while the pedestrian has to keep his crowd skin.</summary>
public struct PreventHybridSkinTagTag;

/// <summary>Enabled while a plain scene object accompanies the pedestrian, who keeps his crowd skin.</summary>
public struct HybridShapeTag;
