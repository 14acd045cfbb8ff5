namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A road, such as a drawn street, from whose data road pieces are created.</summary>
public interface IRoadObject
{
    SceneObject SceneObject { get; }
    string Name { get; }
    Vector3 Position { get; }
    Quaternion Rotation { get; }
}

public interface ISplineRoad : IRoadObject
{
    float Width { get; }
    int LaneCount { get; }

    /// <summary>The objects to which the road's two ends are attached.</summary>
    Component? StartConnectionObject { get; }
    Component? EndConnectionObject { get; }
    List<Vector3> Points { get; }
    bool IsAvailable { get; }
}

public interface ICrossingRoad : IRoadObject, IEquatable<ICrossingRoad>;

/// <summary>The type of object from which a piece was generated.</summary>
public enum RSGenType
{
    Default = 0,
    SplineRoad = 1,
    Crossing = 2,
    CustomTemplate = 3,
}
