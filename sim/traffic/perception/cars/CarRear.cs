namespace Streethaul.Sim.Traffic;

/// <summary>
/// What the cars behind need to know of a car. PERF: most checks need no more, and it
/// takes half a cache line, where <see cref="CarHashData"/> takes three.
/// </summary>
struct CarRear(in CarHashData car)
{
    public Entity MainEntity = car.MainEntity;
    public Vector3 BackwardPoint = car.BackwardPoint;
    public float Speed = car.Speed;
    public float DistanceToEnd = car.DistanceToEnd;
    public int LocalPathNodeIndex = car.LocalPathNodeIndex;
}
