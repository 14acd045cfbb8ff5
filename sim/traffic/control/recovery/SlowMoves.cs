using Streethaul.Engine;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Moves cars that can't get free by themselves, through whatever holds them. The player may
/// see them, so they move as slowly as with a driver who manoeuvres. Those out of view are moved at once.
/// </summary>
sealed class SlowMoves
{
    /// <summary>Metres per second, and radians per second.</summary>
    const float Pace = 1.5f, Turning = 0.6f;

    readonly record struct Move(LocalTransform From, LocalTransform To, double Start, double Seconds);

    readonly Dictionary<Entity, Move> moves = [];
    readonly List<Entity> ended = [];

    public void Begin(EntityManager entities, Entity car, in LocalTransform to, double now)
    {
        var from = entities.Read<LocalTransform>(car);
        var angle = 2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(from.Rotation, to.Rotation)), 0, 1));
        var seconds = entities.IsEnabled<InViewOfCameraTag>(car)
            ? MathF.Max(Vector3.Distance(from.Position, to.Position) / Pace, angle / Turning)
            : 0;
        moves[car] = new Move(from, to, now, seconds);
    }

    public void Continue(EntityManager entities, double now)
    {
        foreach (var (car, move) in moves)
        {
            if (entities.Has<LocalTransform>(car))
                Put(entities, car, At(move, now));
            if (now >= move.Start + move.Seconds || !entities.Exists(car))
                ended.Add(car);
        }
        foreach (var car in ended)
            moves.Remove(car);
        ended.Clear();
    }

    static LocalTransform At(in Move move, double now)
    {
        var share = move.Seconds == 0 ? 1 : (float)Math.Min((now - move.Start) / move.Seconds, 1);
        return LocalTransform.At(
            Vector3.Lerp(move.From.Position, move.To.Position, share),
            Quaternion.Slerp(move.From.Rotation, move.To.Rotation, share));
    }

    /// <summary>Stops the car too, since its engine or other cars may have pushed it since the last frame.</summary>
    static void Put(EntityManager entities, Entity car, in LocalTransform pose)
    {
        entities.Write<LocalTransform>(car) = pose;
        if (entities.Has<PhysicsVelocity>(car))
            entities.Write<PhysicsVelocity>(car) = default;
        if (!entities.TryRead(car, out CarEntityAdapterRef hull) || hull.GetValue()?.rb is not { } body)
            return;
        body.MoveTo(pose.Position, pose.Rotation);
        body.Velocity = Vector3.Zero;
        body.AngularVelocity = Vector3.Zero;
    }
}
