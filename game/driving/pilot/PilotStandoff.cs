namespace Streethaul.Driving;

/// <summary>
/// Ends situations in which the truck and a car wait for each other forever. A car that faces the truck never gives way: the truck backs
/// out once to let it pass. If that doesn't help, the truck pushes it aside, slowly enough that the hit costs nothing.
/// </summary>
sealed class PilotStandoff(Patience patience)
{
    /// <summary>Number of the driving line's points that the truck must advance for the standoff to be over.</summary>
    const int ProgressPoints = 8;

    /// <summary>The truck never backs out this many points. If it is so far back, it follows another line or was moved.</summary>
    const int MaxBackingPoints = 30;

    /// <summary>Seconds without a car nearby after which the truck stops pushing.</summary>
    const float FreeSeconds = 1;

    /// <summary>By how much longer the truck pushes than at first. It doubles with each attempt.</summary>
    float persistence = 1;
    float freeSeconds;
    int farthest;
    bool hasBackedOut;

    public bool PushesOn { get; private set; }

    /// <summary>Returns true when the truck must back out.</summary>
    /// <param name="index">The point of the line that the truck has reached.</param>
    /// <param name="isNear">Whether a car is in the truck's way or right beside it.</param>
    /// <param name="isFaced">Whether a car that doesn't drive ahead stays in front of the truck. Cars that pass one by one don't
    /// count.</param>
    /// <param name="blocksAnother">Whether the truck blocks another car, for which all others may be waiting.</param>
    public bool Update(float seconds, int index, bool isNear, bool stands, bool isFaced, bool blocksAnother, bool canBack)
    {
        if (index > farthest + ProgressPoints || index < farthest - MaxBackingPoints)
        {
            farthest = index;
            hasBackedOut = false;
            PushesOn = false;
            persistence = 1;
            ResetTimes();
        }
        var isBlocked = isNear && stands;
        patience.Note(WaitsFor.Queue, isBlocked, seconds);
        patience.Note(WaitsFor.FacingCar, isBlocked && isFaced, seconds);
        patience.Note(WaitsFor.BlockedCar, isBlocked && blocksAnother, seconds);
        if (PushesOn)
            return Push(seconds, isNear, stands) && canBack;

        var makesRoom = patience.HasGivenUp(Wish.PlaceOfBlockedCar) && canBack && !hasBackedOut;
        if (!makesRoom && !patience.HasGivenUp(Wish.FacingCarLeaves) && !patience.HasGivenUp(Wish.QueueMoves))
            return false;
        PushesOn = !makesRoom && (hasBackedOut || !canBack || !isFaced);
        hasBackedOut = true;
        farthest = Math.Max(farthest, index);
        ResetTimes();
        return !PushesOn;
    }

    /// <summary>Returns true when pushing has failed. As long as the truck moves, it goes on pushing.</summary>
    bool Push(float seconds, bool isNear, bool stands)
    {
        freeSeconds = isNear ? 0 : freeSeconds + seconds;
        patience.Note(WaitsFor.PushedCar, stands, seconds);
        var givesUp = patience.HasGivenUp(Wish.PushedCarMoves, persistence);
        if (!givesUp && freeSeconds < FreeSeconds)
            return false;
        PushesOn = false;
        if (givesUp)
            persistence *= 2;
        ResetTimes();
        return givesUp;
    }

    void ResetTimes()
    {
        freeSeconds = 0;
        patience.Restart(WaitsFor.Queue, WaitsFor.FacingCar, WaitsFor.BlockedCar, WaitsFor.PushedCar);
    }
}
