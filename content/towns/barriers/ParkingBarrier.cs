using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A barrier across a lane. It opens for every car that is announced, as soon as the car may enter, and closes behind it. Cars come from
/// the side to which the barrier's forward direction points.
/// </summary>
public sealed class ParkingBarrier : SceneComponent
{
    const float RaisedAngle = 82; // degrees
    const float Speed = 65; // degrees per second

    /// <summary>Distance in metres from the boom to the middle of a long vehicle whose rear has just passed it.</summary>
    const float PassedDistance = 7;

    /// <summary>Seconds for which the barrier is open at the start: cars that spawned close to it were never announced.</summary>
    const float OpenSecondsAtStart = 15;

    readonly List<Entity> announcedCars = [];
    float angle = RaisedAngle;
    double closesAfter;

    public Transform boom = null!;

    public bool IsOpen => angle >= RaisedAngle;
    public bool IsClosed => angle <= 0;

    public void OpenFor(Entity car)
    {
        if (!announcedCars.Contains(car))
            announcedCars.Add(car);
    }

    protected override void FirstFrame() => closesAfter = Host.Time.Now + OpenSecondsAtStart;

    protected override void EachFrame()
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        announcedCars.RemoveAll(car => !entities.TryRead(car, out LocalTransform place)
            || Vector3.Dot(place.Position - Transform.Position, Transform.Forward) < -PassedDistance);
        var turn = Speed * Host.Time.Delta;
        angle = Math.Clamp(
            angle + (announcedCars.Exists(car => !MustWait(entities, car)) || Host.Time.Now < closesAfter ? turn : -turn),
            0,
            RaisedAngle);
        boom.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Rotations.Radians(angle));
    }

    /// <summary>
    /// Whether an announced car can't enter yet. In a car park with a queue, only the first car may enter, and only when no car is about to
    /// leave.
    /// </summary>
    static bool MustWait(EntityManager entities, Entity car)
    {
        if (!entities.TryRead(car, out TrafficAreaLinked park))
            return false;
        var queue = entities.Buffer<TrafficAreaEnterCarQueueElement>(park.AreaEntity);
        return queue.AsSpan().Contains(new TrafficAreaEnterCarQueueElement(car))
            && (queue[0].TrafficEntity != car || entities.Read<TrafficAreaComponent>(park.AreaEntity).ExitCarCount > 0);
    }
}
