using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The body of somebody who has been knocked down. It lies for a time of its own.</summary>
public sealed class PedestrianRagdoll : RagdollBase
{
    const float LegLength = 1; // metres, a little more than anybody's

    bool isActivated;

    /// <summary>Seconds.</summary>
    public float RagdollEnabledDuration { get; set; } = 5;

    /// <summary>Game time in seconds at which its time is over.</summary>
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

    /// <summary>Leaves the physics as it is.</summary>
    public void SetSwitchTime(bool isActive)
    {
        isActivated = isActive;
        if (isActive)
            InitDeactivateTime();
    }

    public void InitDeactivateTime() => SwitchTime = Now + RagdollEnabledDuration;

    /// <summary>False when its time has just run out.</summary>
    public bool DoUpdate()
    {
        if (!isActivated || Now < SwitchTime)
            return true;
        isActivated = false;
        OnLifeCycleExpired(this);
        return false;
    }

    /// <summary>On the ground below the hips. Somebody who stood where they lay would walk on a hand's breadth above the street.</summary>
    protected override Vector3 PlaceToStand(Vector3 hips) =>
        PhysicsWorld.Of(Host).Raycast(hips, -Vector3.UnitY, LegLength, out var ground, ~Layers.Mask(Layers.Ragdolls, Layers.People))
            ? ground.Point
            : hips;
}
