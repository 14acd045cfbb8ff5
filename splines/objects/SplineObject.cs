using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Binds a scene object to the spline above it: its mesh is bent along the spline, or it is carried on it.</summary>
public sealed class SplineObject : SceneComponent
{
    public Vector3 localSplinePosition;
    public Quaternion localSplineRotation = Quaternion.Identity;

    public SnapSettings SnapSettings { get; set; }
}
