using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Who falls, how, and what he was seen doing.</summary>
public struct ActivateRagdollData
{
    public Entity Entity;
    public int SkinIndex;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 ForceDirection;
    public float ForceMultiplier;
    public int DamageDealerID;

    /// <summary>He will get up again.</summary>
    public bool Temporal;

    /// <summary>A scene object shows him, whose animator tells the rest.</summary>
    public bool HybridSkin;

    // The state of an animator that shows the same; 0 for none.
    public int AnimationHash;
    public int StateLayer;
    public float NormalizedTime;
    public int ParamHash;
    public AnimParamType ParamType;
    public float ParamValue;
}
