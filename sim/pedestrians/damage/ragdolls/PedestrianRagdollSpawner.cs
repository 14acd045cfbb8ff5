using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Spawns ragdolls for pedestrians who fall, and removes them when their time is over.</summary>
public sealed class PedestrianRagdollSpawner : SceneComponent
{
    public enum FinishType
    {
        /// <summary>The ragdoll returns to its pool.</summary>
        Destroy = 0,

        /// <summary>The ragdoll stays on the ground in its last pose.</summary>
        DisablePhysics = 1,
    }

    const float TemporalDuration = 9999; // seconds; the ragdoll is removed earlier, when the pedestrian gets up
    const float AnimatorDelay = 0.05f; // seconds for which the animator stays on
    const float LeastForceMultiplier = 1, MostForceMultiplier = 5;

    readonly List<PedestrianRagdoll> activatedRagdolls = [];
    readonly Dictionary<PedestrianRagdoll, float> deactivateTimers = [];
    readonly Dictionary<Entity, PedestrianRagdoll> entityData = [];
    IPedestrianRagdollFactory pedestrianRagdollFactory = null!;

    /// <summary>Seconds after which the ragdoll of a dead pedestrian ends as <see cref="finishType"/> says.</summary>
    public float ragdollEnabledDuration = 5;
    public FinishType finishType;
    public bool raiseEvent;

    /// <summary>Whether a ragdoll starts in the pose that the pedestrian had.</summary>
    public bool syncAnimation;

    /// <summary>The world of the pedestrians who fall.</summary>
    public EntityWorld? world;

    public event Action<PedestrianRagdoll> OnActivate = static _ => { };

    float Now => (float)Host.Time.Now;

    public void Construct(IPedestrianRagdollFactory factory) => pedestrianRagdollFactory = factory;

    public void Initialize(EntityWorld pedestrianWorld) => world = pedestrianWorld;

    /// <summary>Returns null for a pedestrian without a ragdoll.</summary>
    public PedestrianRagdoll? GetRagdoll(Entity entity) => entityData.GetValueOrDefault(entity);

    public void SpawnRagdoll(in ActivateRagdollData data)
    {
        if (pedestrianRagdollFactory.SpawnRagdoll(data.SkinIndex) is not { } ragdoll)
        {
            Log.Info($"PedestrianRagdollSpawner. Ragdoll not found. SkinIndex {data.SkinIndex}");
            return;
        }
        ragdoll.Transform.Place(data.Position, data.Rotation);
        ragdoll.RagdollEnabledDuration = data.Temporal ? TemporalDuration : ragdollEnabledDuration;
        ragdoll.OnLifeCycleExpired += PedestrianRagdoll_OnLifeCycleExpired;
        ragdoll.DamageDealerID = data.DamageDealerID;
        ragdoll.Entity = data.Entity;
        ragdoll.Get<SkinRenderer>()?.TintFor(data.Entity.Index);
        if (!activatedRagdolls.Contains(ragdoll))
            activatedRagdolls.Add(ragdoll);
        RegisterRagdoll(ragdoll);
        ragdoll.SwitchActiveState(true, data.ForceDirection, Math.Clamp(data.ForceMultiplier, LeastForceMultiplier, MostForceMultiplier));
        if (syncAnimation)
            SyncAnimation(ragdoll, data);
        if (raiseEvent)
            OnActivate(ragdoll);
    }

    public void RegisterRagdoll(PedestrianRagdoll ragdoll) => entityData[ragdoll.Entity] = ragdoll;

    public void RemoveRagdoll(PedestrianRagdoll ragdoll)
    {
        ragdoll.OnLifeCycleExpired -= PedestrianRagdoll_OnLifeCycleExpired;
        activatedRagdolls.Remove(ragdoll);
        entityData.Remove(ragdoll.Entity);
        deactivateTimers.Remove(ragdoll);
    }

    /// <summary>
    /// Restarts the countdown for the ragdoll of a pedestrian who has died on the ground. It now lasts as long as for any other dead
    /// pedestrian.
    /// </summary>
    public void Reactivate(PedestrianRagdoll ragdoll)
    {
        ragdoll.RagdollEnabledDuration = ragdollEnabledDuration;
        ragdoll.InitDeactivateTime();
    }

    /// <summary>Moves all ragdolls when the world's origin moves.</summary>
    public void ShiftPosition(Vector3 offset)
    {
        foreach (var ragdoll in activatedRagdolls)
            ragdoll.ShiftPosition(offset);
    }

    void SyncAnimation(PedestrianRagdoll ragdoll, in ActivateRagdollData data)
    {
        if (ragdoll.CurrentAnimator is not { } animator)
        {
            Log.Info(
                $"PedestrianRagdollSpawner. Animator not found for spawned ragdoll. SkinIndex {data.SkinIndex}. Make sure Ragdoll has an Animator with appropriate animations");
            return;
        }
        if (data.HybridSkin)
        {
            if (world is null || !world.Entities.TryRead(data.Entity, out AnimatorRef source) || !source.Value.Exists())
                return;
            source.Value.CopyTo(animator);
        }
        else
        {
            if (data.AnimationHash == 0)
                return;
            ragdoll.SwitchAnimator(true);
            animator.SetParam(data.ParamType, data.ParamHash, data.ParamValue);
            animator.Play(data.AnimationHash, data.StateLayer, data.NormalizedTime);
        }
        animator.Update(0);
        deactivateTimers[ragdoll] = Now + AnimatorDelay;
    }

    protected override void EachFrame()
    {
        for (var i = 0; i < activatedRagdolls.Count;)
        {
            var ragdoll = activatedRagdolls[i];
            var stays = ragdoll.DoUpdate();
            if (stays && deactivateTimers.TryGetValue(ragdoll, out var end) && Now >= end)
            {
                ragdoll.SwitchAnimator(false);
                deactivateTimers.Remove(ragdoll);
            }
            if (stays || finishType == FinishType.DisablePhysics)
                i++;
        }
    }

    void PedestrianRagdoll_OnLifeCycleExpired(PedestrianRagdoll ragdoll)
    {
        if (finishType == FinishType.DisablePhysics)
        {
            ragdoll.OnLifeCycleExpired -= PedestrianRagdoll_OnLifeCycleExpired;
            ragdoll.AutoResetPosition = false;
            ragdoll.SwitchActiveState(false, Vector3.Zero, 1);
            // A running animator would make the dead pedestrian stand up.
            ragdoll.SwitchAnimator(false);
            return;
        }
        RemoveRagdoll(ragdoll);
        ObjectPoolHelper.ReturnToPool(ragdoll.Object);
    }
}
