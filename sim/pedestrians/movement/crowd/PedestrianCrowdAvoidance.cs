namespace Streethaul.Sim.Pedestrians;

/// <summary>Settings for how pedestrians keep clear of cars and of each other. Distances are in metres.</summary>
public sealed record PedestrianCrowdAvoidanceBlob
{
    /// <summary>Share of the newly calculated steering force that is taken over in each frame.</summary>
    public float SteeringDamping { get; init; } = 0.02f;

    /// <summary>
    /// Another pedestrian almost straight ahead counts as this much farther left. So two who meet head-on both keep to the right.
    /// </summary>
    public float SideBiasIntensity { get; init; } = 0.3f;

    /// <summary>Distance to the target below which the forces on a walking pedestrian fade out.</summary>
    public float ArrivalFadeDist { get; init; } = 1.5f;

    /// <summary>Has no effect.</summary>
    public float ForwardMomentumWeight { get; init; } = 0.4f;

    // Pedestrians steer round cars up to this distance, measured from the middle of the car.
    public float LookAheadCar { get; init; } = 3;
    public float LookAheadCarSq => LookAheadCar * LookAheadCar;
    public float LookAheadPedestrian { get; init; } = 2;
    public float LookAheadPedestrianSq => LookAheadPedestrian * LookAheadPedestrian;

    /// <summary>Cars farther away are ignored. Measured from the middle of the car.</summary>
    public float EffectiveRadius { get; init; } = 6;
    public float EffectiveRadiusSq => EffectiveRadius * EffectiveRadius;

    /// <summary>Whether pedestrians walk round a whole row of cars, not into the gaps.</summary>
    public bool FindNeighbors { get; init; } = true;

    /// <summary>Half of a pedestrian's width.</summary>
    public float NpcRadius { get; init; } = 0.15f;

    /// <summary>Has no effect.</summary>
    public float SkinCar { get; init; } = 0.8f;
    public float SkinPedestrian { get; init; } = 0.3f;
    public float ForceIntensityCar { get; init; } = 10;
    public float ForceIntensityPedestrian { get; init; } = 3;
    public float PushIntensityCar { get; init; } = 500;
    public float PushIntensityPedestrian { get; init; } = 60;

    /// <summary>Share of the newly calculated push force that is taken over in each frame.</summary>
    public float PushDamping { get; init; } = 0.35f;

    /// <summary>Has no effect.</summary>
    public float EscapeMultiplier { get; init; } = 2.5f;

    /// <summary>Gap that pedestrians keep between each other.</summary>
    public float SeparationBuffer { get; init; } = 0.15f;

    /// <summary>Whether pedestrians are steered back to their path when they cross its border.</summary>
    public bool MoveInsidePath { get; init; } = true;
    public float SpringMultiplier { get; init; } = 40;

    /// <summary>Whether the path's border also stops pushes, so that nobody is pushed farther off the path.</summary>
    public bool ApplyBorderForce { get; init; }

    /// <summary>Whether the path is wider by <see cref="CrosswalkOffset"/> while the pedestrian crosses a road.</summary>
    public bool ApplyCrosswalkOffset { get; init; } = true;
    public float CrosswalkOffset { get; init; } = 10;

    /// <summary>Weight of walking along a car against walking away from it.</summary>
    public float TangentBlendWeight { get; init; } = 0.9f;
    public float NormalBlendWeight => 1 - TangentBlendWeight;

    /// <summary>Farther than this from a car's front or rear, the steering round the car fades out.</summary>
    public float BumperOffset { get; init; } = 0.6f;

    /// <summary>The distance over which this steering fades out.</summary>
    public float BumperFadeLength { get; init; } = 0.5f;

    public float MaxPushForce { get; init; } = 100;
    public float MaxSteeringForce { get; init; } = 60;

    /// <summary>Metres a second. A slower car hits as hard as one of this speed.</summary>
    public float MinCollisionSpeed { get; init; } = 5;

    // Walls of the navigation mesh.
    public bool AvoidNavmeshObstacles { get; init; } = true;
    public float LookAheadNavmesh { get; init; } = 1;
    public float ForceIntensityNavmesh { get; init; } = 10;
    public Vector3 Extents { get; init; } = new(3, 1, 3);
    public int NavAgentIndex { get; init; }
    public int AreaMask { get; init; } = -1;
    public float WallWeight { get; init; } = 0.3f;
    public float ByPassWeight { get; init; } = 0.8f;
    public float NavMeshSidePadding { get; init; } = 0.15f;
}

public struct PedestrianCrowdAvoidanceReference
{
    public PedestrianCrowdAvoidanceBlob Config;
}

public sealed class PedestrianCrowdAvoidanceAuthoring
    : RecordConfigAuthoring<PedestrianCrowdAvoidanceReference, PedestrianCrowdAvoidanceBlob>
{
    public override PedestrianCrowdAvoidanceReference CreateConfig(PedestrianCrowdAvoidanceBlob blobRef) => new() { Config = blobRef };
}
