namespace Streethaul.Content;

/// <summary>
/// A road vehicle, in separate meshes for what moves or lights up by itself. The origin is on the ground, and +z is forward.
/// </summary>
public sealed class VehicleModel
{
    /// <summary>The vehicle without wheels. All lamps but head and tail lamps are off.</summary>
    public Mesh Body { get; }

    /// <summary>The vehicle with its wheels in the same mesh, for vehicles that never move.</summary>
    public Mesh BodyWithWheels { get; }

    public float HalfWidth { get; }
    public float WheelRadius { get; }

    /// <summary>Z of each axle. The first is the steered one.</summary>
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
        m.DarkenUndersides(below: 1);
        AddAxles(m);
        Body = m.ToMesh(name);
        foreach (var wheel in Wheels)
            m.Add(
                CarWheel.Mesh,
                Matrix4x4.CreateScale(wheelRadius)
                    * Matrix4x4.CreateRotationY(wheel.X < 0 ? MathF.PI : 0)
                    * Matrix4x4.CreateTranslation(wheel));
        BodyWithWheels = m.ToMesh(name + "Standing");
    }

    /// <summary>
    /// Adds what one sees between the wheels of a vehicle that has turned over: the axles, and dark plates that cover the painted wheel
    /// arches. They only have undersides.
    /// </summary>
    void AddAxles(MeshBuilder m)
    {
        var half = HalfWidth - 2 * CarWheel.HalfWidth * WheelRadius;
        foreach (var z in Axles)
        {
            AddStrip(0.8f * WheelRadius, 1.2f * WheelRadius, Palette.Dark);
            AddStrip(0.58f * WheelRadius, 0.06f, Palette.Steel * 0.55f);

            void AddStrip(float height, float halfLength, Color color) =>
                m.OnFace(new(z - halfLength, height), new(z + halfLength, height), (-half, half), color);
        }
    }

    /// <summary>Centres of the wheels: right and left of each axle.</summary>
    public IEnumerable<Vector3> Wheels =>
        from z in Axles
        from side in (int[])[1, -1]
        select new Vector3(side * (HalfWidth - 0.01f - CarWheel.HalfWidth * WheelRadius), WheelRadius, z);
}
