using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The ragdoll of a pedestrian who has been knocked down. It reports when its time on the ground is over.</summary>
public sealed class PedestrianRagdoll : RagdollBase
{
    const float FarthestGround = 10; // metres

    /// <summary>The layers on which pedestrians get up: the street, but not a vehicle that stands above or below them.</summary>
    public static readonly int Ground =
        ~Layers.Mask(Layers.Ragdolls, Layers.People, Layers.Vaduv, Layers.Trailer, Layers.Traffic);

    bool isActivated;

    /// <summary>Time on the ground, in seconds.</summary>
    public float RagdollEnabledDuration { get; set; } = 5;

    /// <summary>Game time in seconds at which the ragdoll expires.</summary>
    public float SwitchTime { get; private set; }
    public int DamageDealerID { get; set; }
    public Entity Entity { get; set; }

    public event Action<PedestrianRagdoll> OnLifeCycleExpired = static _ => { };

    float Now => (float)Host.Time.Now;

    public override void SwitchActiveState(bool isActive)
    {
        base.SwitchActiveState(isActive);
        SetSwitchTime(isActive);
    }

    /// <summary>Starts or stops the countdown, without changing the physics.</summary>
    public void SetSwitchTime(bool isActive)
    {
        isActivated = isActive;
        if (isActive)
            InitDeactivateTime();
    }

    public void InitDeactivateTime() => SwitchTime = Now + RagdollEnabledDuration;

    /// <summary>Returns false in the frame in which the ragdoll expires.</summary>
    public bool DoUpdate()
    {
        if (!isActivated || Now < SwitchTime)
            return true;
        isActivated = false;
        OnLifeCycleExpired(this);
        return false;
    }

    /// <summary>Returns the ground below the hips. At the height of the hips the pedestrian would walk a little above the street.</summary>
    protected override Vector3 PlaceToStand(Vector3 hips) =>
        PhysicsWorld.Of(Host).Raycast(hips, -Vector3.UnitY, FarthestGround, out var ground, Ground)
            ? ground.Point
            : hips;
}
