namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A road of another road-building tool, as far as it matters to whoever makes road pieces of it.</summary>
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

    /// <summary>What the road is attached to at its two ends.</summary>
    Component? StartConnectionObject { get; }
    Component? EndConnectionObject { get; }
    List<Vector3> Points { get; }
    bool IsAvailable { get; }
}

public interface ICrossingRoad : IRoadObject, IEquatable<ICrossingRoad>;

/// <summary>A road object that was placed from a template of the tool.</summary>
public interface ICustomTemplateRoad : IRoadObject;

public abstract class RoadWrapperBase(SceneObject sceneObject)
{
    public SceneObject SceneObject => sceneObject;
    public string Name => sceneObject.Name;
}

/// <summary>What a generated piece was made from.</summary>
public enum RSGenType
{
    Default = 0,
    SplineRoad = 1,
    Crossing = 2,
    CustomTemplate = 3,
}
