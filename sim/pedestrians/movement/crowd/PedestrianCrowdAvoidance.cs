namespace Streethaul.Sim.Pedestrians;

/// <summary>How people keep clear of cars and of each other. Distances in metres.</summary>
public sealed record PedestrianCrowdAvoidanceBlob
{
    /// <summary>Share of the steering that is renewed in a frame.</summary>
    public float SteeringDamping { get; init; } = 0.02f;

    /// <summary>Lets two who walk straight towards each other choose the same hand.</summary>
    public float SideBiasIntensity { get; init; } = 0.3f;

    /// <summary>Closer to their target than this, people care less and less.</summary>
    public float ArrivalFadeDist { get; init; } = 1.5f;
    public float ForwardMomentumWeight { get; init; } = 0.4f;

    // Measured from a car's middle.
    public float LookAheadCar { get; init; } = 3;
    public float LookAheadCarSq => LookAheadCar * LookAheadCar;
    public float LookAheadPedestrian { get; init; } = 2;
    public float LookAheadPedestrianSq => LookAheadPedestrian * LookAheadPedestrian;

    /// <summary>Cars farther away are not looked at. Measured from their middle.</summary>
    public float EffectiveRadius { get; init; } = 6;
    public float EffectiveRadiusSq => EffectiveRadius * EffectiveRadius;

    /// <summary>Walk round a whole row of parked cars, not into the gaps.</summary>
    public bool FindNeighbors { get; init; } = true;

    /// <summary>Half of somebody's width.</summary>
    public float NpcRadius { get; init; } = 0.15f;
    public float SkinCar { get; init; } = 0.8f;
    public float SkinPedestrian { get; init; } = 0.3f;
    public float ForceIntensityCar { get; init; } = 10;
    public float ForceIntensityPedestrian { get; init; } = 3;
    public float PushIntensityCar { get; init; } = 500;
    public float PushIntensityPedestrian { get; init; } = 60;

    /// <summary>Share of the push that is renewed in a frame.</summary>
    public float PushDamping { get; init; } = 0.35f;
    public float EscapeMultiplier { get; init; } = 2.5f;

    /// <summary>How far people keep from touching each other.</summary>
    public float SeparationBuffer { get; init; } = 0.15f;

    /// <summary>Steer back to the path when its border is crossed.</summary>
    public bool MoveInsidePath { get; init; } = true;
    public float SpringMultiplier { get; init; } = 40;

    /// <summary>Don't let others push anybody off the path either.</summary>
    public bool ApplyBorderForce { get; init; }

    /// <summary>While people cross a road, their path is wider by the offset.</summary>
    public bool ApplyCrosswalkOffset { get; init; } = true;
    public float CrosswalkOffset { get; init; } = 10;

    /// <summary>How much people go along a car rather than away from it.</summary>
    public float TangentBlendWeight { get; init; } = 0.9f;
    public float NormalBlendWeight => 1 - TangentBlendWeight;

    // So far before a car's front and behind its rear people stop steering round it.
    public float BumperOffset { get; init; } = 0.6f;
    public float BumperFadeLength { get; init; } = 0.5f;

    public float MaxPushForce { get; init; } = 100;
    public float MaxSteeringForce { get; init; } = 60;

    /// <summary>Metres a second. A contact is as hard as if the car moved at least so fast.</summary>
    public float MinCollisionSpeed { get; init; } = 5;

    // The walls of a navigation mesh.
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
