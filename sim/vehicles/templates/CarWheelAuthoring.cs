namespace Streethaul.Sim.Vehicles;

/// <summary>An authored car that knows its wheels.</summary>
public interface IVehicleAuthoring
{
    float WheelRadius { get; set; }
    void AddWheel(SceneObject wheel);
    void InsertWheel(SceneObject wheel, int index);
    void AddSteeringWheel(SceneObject wheel);
}

/// <summary>Names the objects that are a car's wheels, and those that steer.</summary>
public sealed class CarWheelAuthoring : SceneComponent, IVehicleAuthoring
{
    /// <summary>The wheels' radius in metres.</summary>
    public float wheelBase = 0.3f;
    public List<SceneObject> allWheels = [];
    public List<SceneObject> steeringWheels = [];

    public float WheelRadius { get => wheelBase; set => wheelBase = value; }

    public void AddWheel(SceneObject wheel)
    {
        if (!allWheels.Contains(wheel))
            allWheels.Add(wheel);
    }

    /// <summary>The order of the wheels doesn't matter, so they aren't sorted by the index.</summary>
    public void InsertWheel(SceneObject wheel, int index) => AddWheel(wheel);

    public void AddSteeringWheel(SceneObject wheel)
    {
        if (!steeringWheels.Contains(wheel))
            steeringWheels.Add(wheel);
    }
}

/// <summary>How a wheel is turned by its car.</summary>
public struct DefaultWheelData
{
    public Entity VehicleEntity;
    public Quaternion InitialRotation;

    /// <summary>The radius in metres.</summary>
    public float WheelBase;
    public bool Steering;

    /// <summary>-1 for wheels that are mounted the other way round.</summary>
    public sbyte InverseValue;
    public float Angle;
}

sealed class CarWheelAuthoringBaker : Baker<CarWheelAuthoring>
{
    protected override void Bake(CarWheelAuthoring authored)
    {
        var car = GetEntity();
        var wheels = AddBuffer<VehicleWheel>(car);
        foreach (var wheel in authored.allWheels)
        {
            var entity = GetEntity(wheel);
            wheels.Add(new VehicleWheel { WheelEntity = entity });
            AddComponent<WheelHandlingTag>(entity);
            AddComponent(entity, new DefaultWheelData
            {
                VehicleEntity = car,
                InitialRotation = wheel.Transform.LocalRotation,
                WheelBase = authored.wheelBase,
                Steering = authored.steeringWheels.Contains(wheel),
                InverseValue = (sbyte)(Yaw(wheel.Transform.LocalRotation) < 90 ? 1 : -1),
            });
        }
    }

    /// <summary>From 0 to 360 degrees, so even the smallest turn to the left counts as mirrored.</summary>
    static float Yaw(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float yaw = Rotations.Degrees(MathF.Atan2(forward.X, forward.Z));
        return yaw < 0 ? yaw + 360 : yaw;
    }
}
