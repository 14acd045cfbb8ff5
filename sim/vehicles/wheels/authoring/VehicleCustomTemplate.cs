/*
 * Stores the body and wheel settings of one car and writes them to others. SaveToTemplate fills
 * the template through CopyPhysics and CopySettings, and CopyFromTemplate applies it through
 * SetPhysics and SetSettings, with the same flags in both directions. A null body or car skips
 * only its own half. WheelSettings moves the fields that have the same name in VehicleAuthoring,
 * while the wheel list, the heights and the body's values are copied by hand here.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>
/// The values are separate bits, so that they can be combined: PhysicsSettings with Settings is 1 +
/// 8 = 9, which leaves the centre of mass and the heights alone.
/// </summary>
[Flags]
public enum CopySettingsType
{
    PhysicsSettings = 1,
    CenterOfMass = 2,

    /// <summary>The heights of the car's mesh and wheels, which are copied only together with <see cref="Settings"/>.</summary>
    Offsets = 4,
    Settings = 8,
}

/// <summary>A body's centre of mass and inertia.</summary>
public struct MassDistributionWrapper
{
    /// <summary>
    /// Only the position is applied to a body. The rotation is saved as identity.
    /// </summary>
    public RigidTransform Transform;

    /// <summary>Has no effect: a body's inertia is that of a box round its colliders.</summary>
    public Vector3 InertiaTensor;
}

/// <summary>The settings of one wheel in a template.</summary>
public sealed class CachedWheelData
{
    public bool Driving, Brake;
    public float BrakeRate, HandBrakeRate;

    /// <summary>The wheel's height in its parent, in metres.</summary>
    public float LocalOffset;
}

/// <summary>A tuned set of wheel physics that can be copied to other cars.</summary>
public sealed class VehicleCustomTemplate : AssetRecord
{
    public string GUID = "", TemplateName = "";

    // ---- the physics body ----

    public float VehicleMass, LinearDamping, AngularDamping, GravityFactor;
    /// <summary>
    /// Set when a centre of mass is saved. While it is false, SetPhysics leaves the body's own
    /// centre in place instead of moving it to a position that was not saved.
    /// </summary>
    public bool OverrideDefaultMassDistribution;
    public MassDistributionWrapper CustomMassDistribution;
    public float VehicleMeshOffset;

    // ---- the same settings as in VehicleAuthoring ----

    public float WheelMass, MaxSteeringAngle, PowerSteering, Radius, Width, ApplyImpulseOffset;
    /// <summary>
    /// WheelSettings pairs these fields with those of VehicleAuthoring by name, so renaming one on
    /// one side only ends its copying without an error.
    /// </summary>
    public CastType CastType;
    public int CastLayer;
    public float SuspensionLength, Stiffness, Damping;
    public float ForwardFriction, LateralFriction, BrakeFriction;
    public bool UseForwardTransientForce;
    public float MinTransientForwardSpeed, MaxForwardFrictionRate, ForwardRelaxMultiplier;
    public bool UseLateralTransientForce;
    public float MinTransientLateralSpeed, MaxLateralFrictionRate, LateralRelaxMultiplier;
    public float BrakeTorque, HandbrakeTorque, TransmissionRate, Drag;

    // ---- not copied, because each car has its own curves ----

    public Curve? Longitudinal, Lateral, Torque;

    /// <summary>
    /// Kept in the order of the car's own list, because SetSettings matches wheels by index alone.
    /// </summary>
    public List<CachedWheelData> AllWheels = [];

    public Vector3 CenterOfMass => CustomMassDistribution.Transform.Position;

    public void SaveToTemplate(VehicleAuthoring? vehicleAuthoring, Body? physicsBody, CopySettingsType copyType)
    {
        CopyPhysics(physicsBody, copyType);
        CopySettings(vehicleAuthoring, copyType);
    }

    public void CopyPhysics(Body? physicsBody, CopySettingsType copyType)
    {
        if (physicsBody is null)
            return;
        if (copyType.HasFlag(CopySettingsType.PhysicsSettings))
        {
            VehicleMass = physicsBody.Mass;
            LinearDamping = physicsBody.LinearDamping;
            AngularDamping = physicsBody.AngularDamping;
            GravityFactor = physicsBody.GravityFactor;
        }
        if (!copyType.HasFlag(CopySettingsType.CenterOfMass))
            return;
        OverrideDefaultMassDistribution = true;
        // Assigning to Transform alone leaves the stored inertia as it was.
        CustomMassDistribution.Transform = new RigidTransform { Rotation = Quaternion.Identity, Position = physicsBody.CenterOfMass };
    }

    public void CopySettings(VehicleAuthoring? vehicleAuthoring, CopySettingsType copyType)
    {
        if (vehicleAuthoring is null || !copyType.HasFlag(CopySettingsType.Settings))
            return;
        var hasOffsets = copyType.HasFlag(CopySettingsType.Offsets);
        // A car without a mesh is saved with the height 0.
        if (hasOffsets)
            VehicleMeshOffset = MeshOf(vehicleAuthoring)?.LocalPosition.Y ?? 0;
        WheelSettings.Copy(vehicleAuthoring, this);
        // Cleared first, so that saving again replaces the wheels instead of adding a second set.
        AllWheels.Clear();
        // The shared copy leaves out lists, since it takes only value types, so the wheels are
        // copied one by one. Without Offsets their heights are stored as 0, and such a template
        // should be applied without Offsets too.
        foreach (var wheel in vehicleAuthoring.AllWheels)
            AllWheels.Add(new CachedWheelData
            {
                Driving = wheel.Driving,
                Brake = wheel.Brake,
                BrakeRate = wheel.BrakeRate,
                HandBrakeRate = wheel.HandBrakeRate,
                LocalOffset = hasOffsets ? wheel.Wheel?.Transform.LocalPosition.Y ?? 0 : 0,
            });
    }

    /// <summary>
    /// Takes the mesh from the car itself. The other overload lets the caller choose the transform,
    /// or pass null to leave the mesh's height unchanged.
    /// </summary>
    public void CopyFromTemplate(VehicleAuthoring? vehicleAuthoring, Body? physicsBody, CopySettingsType copyType) =>
        CopyFromTemplate(vehicleAuthoring, physicsBody, MeshOf(vehicleAuthoring), copyType);

    public void CopyFromTemplate(VehicleAuthoring? vehicleAuthoring, Body? physicsBody, Transform? meshTransform, CopySettingsType copyType)
    {
        SetPhysics(physicsBody, copyType);
        SetSettings(vehicleAuthoring, meshTransform, copyType);
    }

    public void SetPhysics(Body? physicsBody, CopySettingsType copyType)
    {
        if (physicsBody is null)
            return;
        if (copyType.HasFlag(CopySettingsType.PhysicsSettings))
        {
            physicsBody.Mass = VehicleMass;
            physicsBody.LinearDamping = LinearDamping;
            physicsBody.AngularDamping = AngularDamping;
            physicsBody.GravityFactor = GravityFactor;
        }
        if (copyType.HasFlag(CopySettingsType.CenterOfMass) && OverrideDefaultMassDistribution)
            physicsBody.CenterOfMass = CenterOfMass;
    }

    /// <summary>Ignores the template's wheels that the car doesn't have.</summary>
    public void SetSettings(VehicleAuthoring? vehicleAuthoring, Transform? meshTransform, CopySettingsType copyType)
    {
        if (vehicleAuthoring is null || !copyType.HasFlag(CopySettingsType.Settings))
            return;
        var hasOffsets = copyType.HasFlag(CopySettingsType.Offsets);
        if (hasOffsets && meshTransform is not null)
            SetHeight(meshTransform, VehicleMeshOffset);
        // Settings that the template has no field for, such as LerpInput and CustomSteeringLimit,
        // keep the car's own values.
        WheelSettings.Copy(this, vehicleAuthoring);
        // Zip stops at the end of the shorter list: with 4 wheels in the template and 6 on the
        // car, the last 2 keep their settings.
        foreach (var (cached, wheel) in AllWheels.Zip(vehicleAuthoring.AllWheels))
        {
            wheel.Brake = cached.Brake;
            wheel.Driving = cached.Driving;
            wheel.BrakeRate = cached.BrakeRate;
            wheel.HandBrakeRate = cached.HandBrakeRate;
            if (hasOffsets && wheel.Wheel is { } o)
                SetHeight(o.Transform, cached.LocalOffset);
        }
    }

    /// <summary>
    /// Changes only the height in the parent, so a car keeps its own track width and wheelbase.
    /// </summary>
    static void SetHeight(Transform transform, float height) => transform.LocalPosition = transform.LocalPosition with { Y = height };

    /// <summary>
    /// Null if the car, its CarEntityAuthoringBase or the mesh renderer is missing. Saving then
    /// stores 0, and applying skips the mesh.
    /// </summary>
    static Transform? MeshOf(VehicleAuthoring? car) => car?.Object.Get<CarEntityAuthoringBase>()?.hullMeshRenderer?.Transform;
}
