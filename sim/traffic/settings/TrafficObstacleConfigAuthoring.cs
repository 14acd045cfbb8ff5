namespace Streethaul.Sim.Traffic;

/// <summary>
/// Gives a city the distances that drivers keep. To adapt them to the size of the cars, set a car's mesh and call Recalculate.
/// </summary>
public sealed class TrafficObstacleConfigAuthoring : RecordConfigAuthoring<TrafficObstacleConfigReference, TrafficObstacleConfig>
{
    /// <summary>Length of the cars for which the default distances are made, in metres.</summary>
    const float DefaultCarSize = 4;

    static readonly TrafficObstacleConfig usual = new();

    /// <summary>Setting this mesh also sets <see cref="carSize"/> to its length.</summary>
    public MeshRenderer? prototypeCarMesh
    {
        get;
        set
        {
            field = value;
            PrototypeCarMeshOnValueChanged();
        }
    }

    /// <summary>Metres from bumper to bumper.</summary>
    public float carSize;

    /// <summary>Factor by which the distances grow more than the car's size.</summary>
    public float sizeMultiplier = 1.2f;

    /// <summary>Metres that the last calculation has added to the default distances.</summary>
    public float sizeDifference;

    public bool HasPrototypeCarMesh => prototypeCarMesh is not null;

    public override TrafficObstacleConfigReference CreateConfig(TrafficObstacleConfig blobRef) => new() { Config = blobRef };

    public void PrototypeCarMeshOnValueChanged()
    {
        if (prototypeCarMesh?.Mesh is { } mesh)
            carSize = mesh.Bounds.Size.Z;
    }

    /// <summary>Adapts the distances to the size of the cars.</summary>
    public void Recalculate()
    {
        if (!HasPrototypeCarMesh)
        {
            Log.Info("Select TargetCarMesh");
            return;
        }
        sizeDifference = (carSize - DefaultCarSize) * sizeMultiplier;
        Config = Config with
        {
            MaxDistanceToObstacle = GetNewValue(usual.MaxDistanceToObstacle),
            MinDistanceToStartApproach = GetNewValue(usual.MinDistanceToStartApproach),
            MinDistanceToStartApproachSoft = GetNewValue(usual.MinDistanceToStartApproachSoft),
            MinDistanceToCheckNextPath = GetNewValue(usual.MinDistanceToCheckNextPath),
            ShortPathLength = GetNewValue(usual.ShortPathLength),
            CalculateDistanceToIntersectPointSq = GetNewSquare(usual.CalculateDistanceToIntersectPointSq),
            StopDistanceBeforeIntersection = GetNewValue(usual.StopDistanceBeforeIntersection),
            StopDistanceForSameTargetNodeSq = GetNewSquare(usual.StopDistanceForSameTargetNodeSq),
            CloseDistanceToChangeLanePoint = GetNewValue(usual.CloseDistanceToChangeLanePoint),
            NeighboringDistanceSQ = GetNewSquare(usual.NeighboringDistanceSQ),
            SizeOffsetToIntersectPoint = GetNewValue2(usual.SizeOffsetToIntersectPoint, carSize * sizeMultiplier * 0.25f),
        };
    }

    /// <summary>
    /// Resets the distances to their default values. <c>MinDistanceToStartApproachSoft</c>, <c>ShortPathLength</c> and
    /// <c>NeighboringDistanceSQ</c> keep the values that the last Recalculate gave them.
    /// </summary>
    public void ResetToDefault() => Config = Config with
    {
        MinDistanceToCheckNextPath = usual.MinDistanceToCheckNextPath,
        CalculateDistanceToIntersectPointSq = usual.CalculateDistanceToIntersectPointSq,
        MaxDistanceToObstacle = usual.MaxDistanceToObstacle,
        MinDistanceToStartApproach = usual.MinDistanceToStartApproach,
        InFrontOfViewDot = usual.InFrontOfViewDot,
        SizeOffsetToIntersectPoint = usual.SizeOffsetToIntersectPoint,
        StopDistanceBeforeIntersection = usual.StopDistanceBeforeIntersection,
        StopDistanceForSameTargetNodeSq = usual.StopDistanceForSameTargetNodeSq,
        CloseDistanceToChangeLanePoint = usual.CloseDistanceToChangeLanePoint,
    };

    float GetNewValue(float sourceValue) => Round(sourceValue + sizeDifference);
    static float GetNewValue2(float sourceValue, float multiplier) => Round(sourceValue * multiplier);

    float GetNewSquare(float sourceSquare)
    {
        var distance = GetNewValue(MathF.Sqrt(sourceSquare));
        return distance * distance;
    }

    static float Round(float value) => MathF.Round(value, 1);
}
