namespace Streethaul.Sim.CrowdAnim;

/// <summary>Provides the scene objects for pedestrians.</summary>
public interface IHybridSkinFactory
{
    /// <summary>Returns null for an unknown skin.</summary>
    SceneObject? Get(int skinIndex);
}

/// <summary>Marks pedestrians who are shown by a crowd skin or by a scene object, depending on the camera.</summary>
public struct HybridGPUSkinTag;

public struct HybridGPUSkinData
{
    /// <summary>World time at which the change to a scene object began; 0 once it is finished.</summary>
    public float InitTime;
}

/// <summary>Enabled while a scene object shows the pedestrian and the change to it is finished.</summary>
public struct HybridLegacySkinTag;

/// <summary>Enabled while the pedestrian has to keep his crowd skin.</summary>
public struct PreventHybridSkinTagTag;

/// <summary>Enabled while a plain scene object accompanies the pedestrian, who keeps his crowd skin.</summary>
public struct HybridShapeTag;
