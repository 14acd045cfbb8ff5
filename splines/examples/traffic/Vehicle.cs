namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Turns the wheels of a vehicle according to the distance that it moves along a spline.</summary>
public class Vehicle : SceneComponent
{
    /// <summary>Radius in metres.</summary>
    public float wheelRadius = 0.5f;
    public List<Transform> wheels = [];

    SplineObject? so;
    float lastPositionZ;

    protected override void FirstFrame()
    {
        so = Get<SplineObject>();
        if (so is not null)
            lastPositionZ = so.localSplinePosition.Z;
    }

    protected override void EachFrame()
    {
        if (so is null)
            return;
        Turn(so.localSplinePosition.Z - lastPositionZ);
        lastPositionZ = so.localSplinePosition.Z;
    }

    void Turn(float distance)
    {
        if (distance == 0)
            return;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, distance / wheelRadius);
        foreach (var wheel in wheels)
            wheel.LocalRotation = Quaternion.Normalize(wheel.LocalRotation * turn);
    }
}
