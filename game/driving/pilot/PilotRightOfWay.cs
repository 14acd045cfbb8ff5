using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Finds where on its line the truck has to wait: at red lights, at junctions without lights until there is a gap, and before turns for
/// which it needs more than its lane. Cars of the city give way to the truck only where they would to any other car. Points are those of
/// the <see cref="DrivingLine"/>, two metres apart.
/// </summary>
sealed class PilotRightOfWay(Body truck, TruckCourse course, Patience patience)
{
    const float CheckSeconds = 0.2f, SightDistance = 110;

    /// <summary>Metres between a waiting truck and the point where its lane enters the junction.</summary>
    const float BeforeLine = 3.5f;

    /// <summary>Number of points from the stop line to the far side of the junction.</summary>
    const int PointsAcross = 9;

    /// <summary>Number of points from the stop line to where the trailer has left the junction.</summary>
    const int PointsUntilClear = 16;

    /// <summary>If a stop line lies within this many points of a place to wait, the truck waits at the stop line instead.</summary>
    const int SamePlace = 4;

    /// <summary>The truck may still stop if it has passed the place to wait by no more than this, in metres.</summary>
    const float Overshoot = 2.5f;

    const float Pace = 5; // speed in m/s across a junction

    /// <summary>Seconds that the truck loses by starting from a standstill.</summary>
    const float SecondsToStart = 2;

    /// <summary>Number of points before a turn at which cars learn that the truck will need more than its lane.</summary>
    const int Announced = 10;

    /// <summary>Number of points that the truck must advance for the waiting times to start anew.</summary>
    const int NextWait = 8;

    readonly SweptGround ground = new(truck, course);
    readonly float frontEnd = VehicleBox.Of(truck).Max.Z;
    readonly List<StopLine> stopLines = [];
    readonly List<(int At, StopLine Line)> stopsAhead = [];
    double lastCheck = double.NegativeInfinity;
    int waitsAt;

    /// <summary>The point of the line that the truck's front may not pass; null while the road is free.</summary>
    public int? Hold { get; private set; }

    /// <param name="front">The point of the line that the truck's front has reached.</param>
    public void Update(DrivingLine line, int at, Vector3 rearAxle, float front, float speed)
    {
        var time = truck.Host.Time;
        if (Math.Abs((int)front - waitsAt) > NextWait)
        {
            waitsAt = (int)front;
            patience.Restart(WaitsFor.Junction, WaitsFor.Room);
        }
        var isWaiting = Hold is not null && speed < 0.5f;
        patience.Note(WaitsFor.Junction, isWaiting, time.Delta);
        patience.Note(WaitsFor.Room, isWaiting && !IsHeldByLight(), time.Delta);
        if (time.Now - lastCheck < CheckSeconds)
            return;
        lastCheck = time.Now;
        course.Predict(line, at, rearAxle, speed, speed * speed / (2 * TrafficSense.Braking) + TrafficSense.TurnLength, sideOffset: 0);
        FindStopLines(line, (int)front);
        Hold = FirstHold(line, front, speed);
    }

    bool IsHeldByLight() => stopsAhead.Exists(stop =>
        Math.Abs(stop.At - Hold!.Value) <= SamePlace && stop.Line.Signal is JunctionSignal.Red or JunctionSignal.Yellow);

    void FindStopLines(DrivingLine line, int front)
    {
        stopsAhead.Clear();
        if (truck.Host.Service<ICityTraffic>() is not { } traffic)
            return;
        traffic.FindStopLines(truck.Position, SightDistance, stopLines);
        foreach (var stop in stopLines)
            for (var i = front - PointsUntilClear; i < front + (int)(SightDistance / DrivingLine.Spacing); i++)
                if (stop.IsCrossed(line[i], line[i + 1]))
                {
                    stopsAhead.Add((i - (int)(BeforeLine / DrivingLine.Spacing), stop));
                    break;
                }
        stopsAhead.Sort(static (a, b) => a.At.CompareTo(b.At));
    }

    int? FirstHold(DrivingLine line, float front, float speed)
    {
        var farthest = front + (speed * speed / (2 * TrafficSense.Braking) + 40) / DrivingLine.Spacing;
        int? hold = null;
        KeepFreeAround(line, front);
        foreach (var (first, last) in line.Swings)
        {
            if (first > farthest)
                break;
            var stop = stopsAhead.Find(s => s.At > first - SamePlace && s.At <= last);
            var at = stop.Line != default ? Math.Min(first, stop.At) : first;
            if (stop.Line != default && stop.At - at <= SamePlace)
                at = stop.At;
            if (stop.Line.Signal == JunctionSignal.None)
                KeepFree(line, first, last, at, front, speed);
            if (IsPassed(at, front, speed) || MayTurn(line, at, last, stop.At, stop.Line, front, speed))
                continue;

            // The light of this turn may be red whenever the light before it is green. Then the truck must wait between the two.
            var waitsForever = stop.Line.Signal == JunctionSignal.Red && patience.HasGivenUp(Wish.FreeJunction);
            hold = waitsForever ? at : OutsideJunctions(at, front, speed);
            break;
        }
        foreach (var (at, stop) in stopsAhead)
            if (at <= farthest
                && (hold is null || at < hold)
                && !IsPassed(at, front, speed, stop)
                && !MayCross(line, at, stop, front, speed))
                return at;
        return hold;
    }

    /// <summary>
    /// Keeps cars away from a turn without a light. Otherwise they would come one after the other to where the truck swings out, and stop
    /// in front of it. They have to wait as soon as the truck itself can drive on behind the turn, and no car is left between it and the
    /// turn: that car may be waiting for those from the sides.
    /// </summary>
    void KeepFree(DrivingLine line, int first, int last, int at, float front, float speed)
    {
        var isTurning = IsPassed(at, front, speed);
        var isNear = front <= last && at - front < Announced;
        if (isNear && (isTurning || HasRoomBehind(line, at, last) && !ground.IsQueueAhead(line, Math.Min((int)front, first), last)))
            ground.KeepFree(line, first, last);
    }

    /// <summary>
    /// Keeps cars away from a junction without lights that the truck has entered. Otherwise they would pass in front of it one after the
    /// other while it waits there, such as for pedestrians. A truck behind a standing car keeps nothing free: that car may be waiting for
    /// those that would have to wait for the truck.
    /// </summary>
    void KeepFreeAround(DrivingLine line, float front)
    {
        if (ground.IsHeldUp(line, (int)front))
            return;
        foreach (var (at, stop) in stopsAhead)
            if (stop.Signal == JunctionSignal.None
                && front < at + PointsUntilClear
                && IsPassed(at, front, speed: 0)
                && HasRoomBehind(line, at, at + PointsAcross))
                ground.KeepFree(line, at, at + PointsAcross);
    }

    bool HasRoomBehind(DrivingLine line, int first, int last) =>
        ground.HasRoomBehind(line, Math.Min(first + PointsAcross, last), withTrailer: !patience.HasGivenUp(Wish.RoomForTrailer), stopLines);

    /// <summary>
    /// Moves a place to wait back if the trailer would stand in the junction before it. There it would block the cars for which the truck
    /// waits.
    /// </summary>
    int OutsideJunctions(int hold, float front, float speed)
    {
        for (var i = stopsAhead.Count - 1; i >= 0; i--)
        {
            var (at, stop) = stopsAhead[i];
            if (at < hold && hold - at < PointsAcross + ground.Length / DrivingLine.Spacing && !IsPassed(at, front, speed, stop))
                hold = at;
        }
        return hold;
    }

    /// <summary>
    /// Whether the truck has passed a place to wait, or can't stop there any more. A truck that has stopped right before a light hasn't
    /// passed it.
    /// </summary>
    bool IsPassed(int at, float front, float speed, StopLine stop = default)
    {
        var metres = (at - front) * DrivingLine.Spacing;
        var isBeyond = stop.Signal == JunctionSignal.None
            ? metres < -Overshoot
            : stop.IsPassedBy(truck.Transform.ToWorld(new(0, 0, frontEnd)));
        return isBeyond || speed > 1 && speed * speed / (2 * TrafficSense.FirmBraking) > metres + Overshoot;
    }

    bool MayTurn(DrivingLine line, int at, int last, int stopAt, StopLine stop, float front, float speed)
    {
        if (stop != default && !WillBeGreen(stop, SecondsTo(stopAt, front, speed)))
            return false;
        return IsFree(line, at, last, front, speed, othersWait: stop.Signal != JunctionSignal.None, swings: true);
    }

    bool MayCross(DrivingLine line, int at, StopLine stop, float front, float speed)
    {
        if (stop.Signal is JunctionSignal.Red or JunctionSignal.Yellow)
            return false;
        foreach (var (first, last) in line.Swings)
            if (first - SamePlace < at && at <= last)
                return true; // MayTurn checks this junction

        // In a sharp bend the truck needs more than its lane. A car that stands there drives on as long as the truck doesn't block it.
        if (stop.Signal == JunctionSignal.None
            && !patience.HasGivenUp(Wish.FreeTurn)
            && ground.IsTurnBlocked(line, at, at + PointsUntilClear, othersWait: false, stopLines))
            return false;
        return IsFree(
            line,
            at,
            at + (stop.Signal == JunctionSignal.None ? PointsAcross : PointsUntilClear),
            front,
            speed,
            othersWait: stop.Signal != JunctionSignal.None);
    }

    static bool WillBeGreen(StopLine stop, float seconds) => stop.Signal switch
    {
        JunctionSignal.Green => stop.SecondsLeft > seconds,
        JunctionSignal.Red => stop.SecondsLeft < seconds - 1,
        JunctionSignal.Yellow => false,
        _ => true,
    };

    bool IsFree(DrivingLine line, int first, int last, float front, float speed, bool othersWait, bool swings = false)
    {
        if (!patience.HasGivenUp(Wish.AnyRoom)
            && (!HasRoomBehind(line, first, last) || swings && ground.IsQueueAhead(line, first, last)))
            return false;
        if (swings && !patience.HasGivenUp(Wish.FreeTurn) && ground.IsTurnBlocked(line, first, last, othersWait, stopLines))
            return false;
        if (patience.HasGivenUp(Wish.AnyGap))
            return !swings || patience.HasGivenUp(Wish.FreeTurn) || ground.IsFreeNow(line, first, last);
        var arrives = SecondsTo(first, front, speed);
        var gap = (last - first) * DrivingLine.Spacing / Pace * (patience.HasGivenUp(Wish.WideGap) ? 0.4f : 1);
        return ground.IsFree(line, first, last, arrives, arrives + gap, othersWait);
    }

    static float SecondsTo(int at, float front, float speed)
    {
        var metres = MathF.Max(0, at - front) * DrivingLine.Spacing;
        return metres / MathF.Max(Pace, speed) + SecondsToStart * Math.Clamp(1 - speed / Pace, 0, 1);
    }
}
