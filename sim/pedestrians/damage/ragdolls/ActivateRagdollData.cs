using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Describes a pedestrian who falls and the animation that he was playing.</summary>
public struct ActivateRagdollData
{
    public Entity Entity;
    public int SkinIndex;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 ForceDirection;
    public float ForceMultiplier;
    public int DamageDealerID;

    /// <summary>Whether the pedestrian will get up again.</summary>
    public bool Temporal;

    /// <summary>
    /// Whether a scene object shows the pedestrian. The pose is then copied from its animator, and the fields below are unused.
    /// </summary>
    public bool HybridSkin;

    // The animator state that shows the pose of the crowd skin; 0 for none.
    public int AnimationHash;
    public int StateLayer;
    public float NormalizedTime;
    public int ParamHash;
    public AnimParamType ParamType;
    public float ParamValue;
}
