namespace Streethaul.Sim.Vehicles;

/// <summary>An authored car with a list of its wheels.</summary>
public interface IVehicleAuthoring
{
    float WheelRadius { get; set; }
    void AddWheel(SceneObject wheel);
    void InsertWheel(SceneObject wheel, int index);
    void AddSteeringWheel(SceneObject wheel);
}

/// <summary>Lists a car's wheels, and those of them that steer.</summary>
public sealed class CarWheelAuthoring : SceneComponent, IVehicleAuthoring
{
    /// <summary>The wheels' radius in metres.</summary>
    public float wheelBase = 0.3f;
    public List<SceneObject> allWheels = [];
    public List<SceneObject> steeringWheels = [];

    public float WheelRadius { get => wheelBase; set => wheelBase = value; }

    public void AddWheel(SceneObject wheel)
    {
        if (wheel.Exists() && !allWheels.Contains(wheel))
            allWheels.Add(wheel);
    }

    /// <summary>Ignores the index, because the order of the wheels doesn't matter.</summary>
    public void InsertWheel(SceneObject wheel, int index) => AddWheel(wheel);

    public void AddSteeringWheel(SceneObject wheel)
    {
        if (wheel.Exists() && !steeringWheels.Contains(wheel))
            steeringWheels.Add(wheel);
    }
}

/// <summary>What is needed to steer and roll one wheel of a car.</summary>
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
            if (!wheel.Exists())
                continue;
            var entity = GetEntity(wheel);
            wheels.Add(new VehicleWheel { WheelEntity = entity });
            AddComponent<WheelHandlingTag>(entity);
            AddComponent(entity, new DefaultWheelData
            {
                VehicleEntity = car,
                InitialRotation = wheel.Transform.LocalRotation,
                WheelBase = authored.wheelBase,
                Steering = authored.steeringWheels.Contains(wheel),
                InverseValue = (sbyte)(Rotations.Degrees(WheelYaw.Of(wheel.Transform)) < 90 ? 1 : -1),
            });
        }
    }
}
