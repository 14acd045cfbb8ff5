namespace Streethaul.Content;

/// <summary>
/// A road vehicle in the pieces that move or shine by themselves. It stands on the ground below its origin and looks along +z.
/// </summary>
public sealed class VehicleModel
{
    /// <summary>Without wheels, and with all lamps but head and tail lamps dark.</summary>
    public Mesh Body { get; }

    /// <summary>With wheels, for one that only stands there.</summary>
    public Mesh Standing { get; }

    public float HalfWidth { get; }
    public float WheelRadius { get; }

    /// <summary>Z of each axle, the steered one first.</summary>
    public IReadOnlyList<float> Axles { get; }
    public LampPanel Front { get; }
    public LampPanel Rear { get; }
    public string Name => Body.Name;

    public VehicleModel(
        string name,
        float halfWidth,
        float wheelRadius,
        float[] axles,
        LampPanel front,
        LampPanel rear,
        Action<MeshBuilder> addBody)
    {
        HalfWidth = halfWidth;
        WheelRadius = wheelRadius;
        Axles = axles;
        Front = front;
        Rear = rear;
        var m = new MeshBuilder();
        addBody(m);
        front.AddTo(m);
        rear.AddTo(m);
        m.DropUndersides(below: 1);
        Body = m.ToMesh(name);
        foreach (var wheel in Wheels)
            m.Add(
                CarWheel.Mesh,
                Matrix4x4.CreateScale(wheelRadius)
                    * Matrix4x4.CreateRotationY(wheel.X < 0 ? MathF.PI : 0)
                    * Matrix4x4.CreateTranslation(wheel));
        Standing = m.ToMesh(name + "Standing");
    }

    /// <summary>The wheels' middles: right and left of each axle.</summary>
    public IEnumerable<Vector3> Wheels =>
        from z in Axles
        from side in (int[])[1, -1]
        select new Vector3(side * (HalfWidth - 0.01f - CarWheel.HalfWidth * WheelRadius), WheelRadius, z);
}
