namespace Streethaul.Sim.Vehicles;

// References from a car's entity to its scene object, which only the main thread may use.

public struct CarEntityAdapterRef
{
    public CarEntityAdapter? Value;

    /// <summary>Null once the scene object is destroyed.</summary>
    public readonly CarEntityAdapter? GetValue() => Value.Exists() ? Value : null;
}

public struct PhysicsHybridEntityAdapterRef
{
    public PhysicsHybridEntityAdapter? Value;
}
