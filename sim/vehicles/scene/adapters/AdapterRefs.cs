namespace Streethaul.Sim.Vehicles;

// The scene body of a car, as its entity knows it. Only the main thread may look inside.

public struct CarEntityAdapterRef
{
    public CarEntityAdapter? Value;

    /// <summary>Null once the body is gone.</summary>
    public readonly CarEntityAdapter? GetValue() => Value.Exists() ? Value : null;
}

public struct PhysicsHybridEntityAdapterRef
{
    public PhysicsHybridEntityAdapter? Value;
}
