using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Bars a lane, but opens for every car that is announced as soon as it is its turn, and
/// stays open until it has passed. Cars come from the side to which it looks.
/// </summary>
public sealed class ParkingBarrier : SceneComponent
{
    /// <summary>Degrees, and degrees a second.</summary>
    const float Raised = 82, Speed = 65;

    /// <summary>Metres from the boom to the middle of a car whose rear has passed it.</summary>
    const float Clear = 7;

    /// <summary>Seconds in which cars may come that were put on the road behind the place where they are announced.</summary>
    const float OpenAtFirst = 15;

    readonly List<Entity> coming = [];
    float angle = Raised;
    double closesAfter;

    public Transform boom = null!;

    public bool IsOpen => angle >= Raised;
    public bool IsClosed => angle <= 0;

    public void OpenFor(Entity car)
    {
        if (!coming.Contains(car))
            coming.Add(car);
    }

    protected override void FirstFrame() => closesAfter = Host.Time.Now + OpenAtFirst;

    protected override void EachFrame()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        coming.RemoveAll(car => !entities.TryRead(car, out LocalTransform place)
            || Vector3.Dot(place.Position - Transform.Position, Transform.Forward) < -Clear);
        var turn = Speed * Host.Time.Delta;
        angle = Math.Clamp(
            angle + (coming.Exists(car => !MustWait(entities, car)) || Host.Time.Now < closesAfter ? turn : -turn),
            0,
            Raised);
        boom.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Rotations.Radians(angle));
    }

    /// <summary>Where cars queue, the first one may pass when nobody drives inside.</summary>
    static bool MustWait(EntityManager entities, Entity car)
    {
        if (!entities.TryRead(car, out TrafficAreaLinked park))
            return false;
        var queue = entities.Buffer<TrafficAreaEnterCarQueueElement>(park.AreaEntity);
        return queue.AsSpan().Contains(new TrafficAreaEnterCarQueueElement(car))
            && (queue[0].TrafficEntity != car || entities.Read<TrafficAreaComponent>(park.AreaEntity).ExitCarCount > 0);
    }
}
