using Streethaul.Engine;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Moves cars that can't get free by themselves, through the objects that hold them. The player may see them, so they move as slowly as
/// with a driver who manoeuvres, and wait before other vehicles. Those out of view are moved at once.
/// </summary>
sealed class SlowMoves(EntityManager entities)
{
    const float Pace = 1.5f; // metres per second
    const float Turning = 0.6f; // radians per second

    /// <summary>Seconds between the places on its way at which a car looks for others before it sets out.</summary>
    const float Interval = 0.25f;

    /// <summary>Metres by which the boxes of two vehicles may overlap on the way, since these include mirrors and bumpers.</summary>
    const float Touch = 0.3f;

    /// <summary>
    /// Seconds for which a car waits for another vehicle until it is left to its driver again: the other one may wait for this car.
    /// </summary>
    const float LongestWait = 4;

    /// <summary>A car, or its trailer.</summary>
    readonly record struct Part(Entity Entity, LocalTransform From, LocalTransform To)
    {
        public float Seconds => MathF.Max(
            Vector3.Distance(From.Position, To.Position) / Pace,
            2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(From.Rotation, To.Rotation)), 0, 1)) / Turning);

        public LocalTransform At(float share) => LocalTransform.At(
            Vector3.Lerp(From.Position, To.Position, share),
            Quaternion.Slerp(From.Rotation, To.Rotation, share));
    }

    /// <param name="Seconds">How long it takes if nobody is in the way.</param>
    sealed record Move(Part[] Parts, float Seconds)
    {
        public float Share { get; set; }

        /// <summary>For how many seconds another vehicle has been in the way.</summary>
        public float Waited { get; set; }

        public float ShareAfter(float seconds) => Seconds == 0 ? 1 : MathF.Min(Share + seconds / Seconds, 1);
    }

    readonly Dictionary<Entity, Move> moves = [];
    readonly List<Entity> ended = [];

    /// <summary>Returns false if another vehicle is in the way.</summary>
    /// <param name="places">Where to put the car, and its trailer if it has one.</param>
    public bool TryBegin(Entity car, params (Entity Part, LocalTransform To)[] places)
    {
        var parts = Array.ConvertAll(places, place => new Part(place.Part, entities.Read<LocalTransform>(place.Part), place.To));
        var move = new Move(parts, entities.IsEnabled<InViewOfCameraTag>(car) ? parts.Max(static part => part.Seconds) : 0);
        for (var share = 0f; share < 1 && move.Seconds > 0; share += Interval / move.Seconds)
            if (MeetsAnother(car, move, share, MathF.Min(share + Interval / move.Seconds, 1)))
                return false;
        moves[car] = move;
        return true;
    }

    internal bool IsMoving(Entity car) => moves.ContainsKey(car);

    public void Continue(float seconds)
    {
        foreach (var (car, move) in moves)
        {
            var share = move.ShareAfter(seconds);
            var waits = move.Seconds > 0 && MeetsAnother(car, move, move.Share, share);
            move.Waited = waits ? move.Waited + seconds : 0;
            if (!waits)
                move.Share = share;
            foreach (var part in move.Parts)
                if (entities.Has<LocalTransform>(part.Entity))
                    Put(part.Entity, part.At(move.Share));
            if (move.Share == 1 || move.Waited > LongestWait || !entities.Exists(car))
                ended.Add(car);
        }
        foreach (var car in ended)
            moves.Remove(car);
        ended.Clear();
    }

    /// <summary>Whether another vehicle is in the way. One that the car already touches isn't, if the car gets away from it.</summary>
    bool MeetsAnother(Entity car, Move move, float share, float nextShare)
    {
        foreach (var part in move.Parts)
        {
            if (!entities.TryRead(part.Entity, out BoundsComponent bounds))
                continue;
            LocalTransform now = part.At(share), next = part.At(nextShare);
            var other = FindTouched(car, next, bounds);
            // A car that was removed in the last frame may still be found.
            if (entities.TryRead(other, out LocalTransform place)
                && (FindTouched(car, now, bounds) != other || !GetsAway(now.Position, next.Position, place.Position)))
                return true;
        }
        return false;
    }

    Entity FindTouched(Entity car, in LocalTransform pose, in BoundsComponent bounds)
    {
        var middle = pose.Position + Vector3.Transform(bounds.Center.Flat(), pose.Rotation);
        return new FreeGround(entities).FindVehicleOn(car, middle, pose.Rotation, bounds.Extents - new Vector3(Touch));
    }

    static bool GetsAway(Vector3 now, Vector3 next, Vector3 other) =>
        Vector3.DistanceSquared(next, other) > Vector3.DistanceSquared(now, other);

    /// <summary>Stops the car too, since its engine or other cars may have pushed it since the last frame.</summary>
    void Put(Entity car, in LocalTransform pose)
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
