using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Vehicles;

/// <summary>
/// Binds a vehicle's scene object to its entity. If <see cref="CullPhysics"/> is set, the object's physics is off while the object is out
/// of view.
/// </summary>
public class PhysicsHybridEntityAdapter : HybridEntityAdapter, IVehicleEntityRef, IHybridEntityRef, IHybridComponent
{
    public enum PhysicsState
    {
        /// <summary>The state isn't decided yet, or the object is in the pool.</summary>
        Default = 0,
        FullEnabled = 1,
        Disabled = 2,
    }

    public Body? rb;
    public PhysicsSwitcher? physicsSwitcher;
    public ScriptSwitcher? scriptSwitcher;

    bool takesPart;

    bool IHybridComponent.Enabled { get => takesPart; set => takesPart = value; }

    /// <summary>Set before the object is destroyed, so that its physics is no longer changed.</summary>
    public bool Destroyed { get; set; }

    /// <summary>Whether the vehicle keeps its velocity when its physics is switched on again.</summary>
    public bool SetVelocityOnEnable { get; set; } = true;
    public bool CullPhysics { get; private set; }
    public PhysicsState CurrentPhysicsState { get; private set; }
    public Vector3 Velocity => rb!.Velocity;

    public event Action<PhysicsHybridEntityAdapter>? OnPhysicsStateChanged;

    public void SetVelocity(Vector3 velocity) => rb!.Velocity = velocity;

    // ---- entity ----

    public void Initialize(Entity entity, Vector3 position, Quaternion rotation, CullState cullState, bool cullPhysics)
    {
        CullPhysics = cullPhysics;
        Transform.Place(position, rotation);
        if (rb is not null)
        {
            rb.Place(rb.Transform.Position, rb.Transform.Rotation);
            // The last vehicle that used this object may have been moving when it was removed.
            rb.Velocity = Vector3.Zero;
            rb.AngularVelocity = Vector3.Zero;
        }
        Initialize(entity, cullState);
    }

    public virtual void InitializeEntity(Entity entity, EntityCommandBuffer commands)
    {
        commands.Add(entity, new PhysicsHybridEntityAdapterRef { Value = this });
        commands.Add(entity, new RigidBodyRef { Value = rb });
        if (!CullPhysics)
            SetPhysicsState(PhysicsState.FullEnabled);
    }

    public override bool CheckCullState(CullState newCullState)
    {
        var isAccepted = base.CheckCullState(newCullState);
        if (isAccepted)
            SetPhysicsState(newCullState);
        return isAccepted;
    }

    // ---- physics ----

    public PhysicsState GetPhysicsState(CullState cullState) =>
        CullPhysics && cullState is not (CullState.InViewOfCamera or CullState.PreInitInCamera)
            ? PhysicsState.Disabled
            : PhysicsState.FullEnabled;

    public void SetPhysicsState(CullState cullState) => SetPhysicsState(GetPhysicsState(cullState));

    public void SetPhysicsState(PhysicsState newState)
    {
        if (!Object.IsActiveInHierarchy || !takesPart || newState == CurrentPhysicsState)
            return;
        CurrentPhysicsState = newState;
        if (newState == PhysicsState.Disabled)
            SwitchOffPhysics();
        else if (newState == PhysicsState.FullEnabled)
            SwitchOnPhysics();
        OnPhysicsStateChanged?.Invoke(this);
    }

    void SwitchOnPhysics()
    {
        physicsSwitcher?.Enable();
        if (rb is not null)
        {
            rb.AngularVelocity = Vector3.Zero;
            if (!SetVelocityOnEnable)
                rb.Velocity = Vector3.Zero;
        }
        scriptSwitcher?.Enable();
    }

    void SwitchOffPhysics()
    {
        physicsSwitcher?.Disable();
        scriptSwitcher?.Disable();
    }

    // ---- pool ----

    protected override void TurnedOn() => takesPart = true;

    protected override void TurnedOff()
    {
        base.TurnedOff();
        if (Destroyed)
            return;
        CurrentPhysicsState = PhysicsState.Default;
        SwitchOffPhysics();
    }

    /// <summary>Finds the components that this adapter switches. To be called when the object is complete.</summary>
    public virtual void Reset()
    {
        rb = Object.GetInChildren<Body>(includeInactive: true).FirstOrDefault();
        physicsSwitcher = Object.GetInChildren<PhysicsSwitcher>(includeInactive: true).FirstOrDefault();
        scriptSwitcher = Object.GetInChildren<ScriptSwitcher>(includeInactive: true).FirstOrDefault();
    }
}
