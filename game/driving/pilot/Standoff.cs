namespace Streethaul.Driving;

/// <summary>
/// Ends a wait that would last for ever. A car that faces the truck never yields: the driver backs out once to let it pass, and then
/// pushes on, so slowly that it costs nothing.
/// </summary>
sealed class Standoff
{
    /// <summary>Seconds in front of a car that faces the truck, and of one that only queues.</summary>
    const float FacingPatience = 10, QueuePatience = 70;

    /// <summary>Points of the line after which the trouble is over.</summary>
    const int Over = 8;

    /// <summary>Points by which no driver backs out: this is another line, or the truck was put elsewhere.</summary>
    const int FarBack = 30;

    /// <summary>Seconds of pushing after which whoever is in the way gets room to free himself. Each time it takes twice as long.</summary>
    const float FirstPush = 10;

    float waited, pushed, longestPush = FirstPush;
    int farthest;
    bool hasBackedOut;

    public bool PushesOn { get; private set; }

    /// <summary>True when it is time to back out.</summary>
    /// <param name="at">The point of the line that the truck has reached.</param>
    /// <param name="isInTheWay">Of somebody else, who may be the one for whom all wait.</param>
    public bool Update(float seconds, int at, bool isBlocked, bool isFaced, bool isInTheWay, bool canBack)
    {
        if (at > farthest + Over || at < farthest - FarBack)
        {
            farthest = at;
            waited = 0;
            hasBackedOut = false;
            PushesOn = false;
            longestPush = FirstPush;
        }
        waited = isBlocked ? waited + seconds : 0;
        if (PushesOn && (pushed += seconds) > longestPush)
        {
            PushesOn = false;
            longestPush *= 2;
            waited = 0;
            return canBack;
        }
        var makesRoom = isInTheWay && canBack && !hasBackedOut;
        if (PushesOn || waited < (isFaced || makesRoom ? FacingPatience : QueuePatience)) return false;
        waited = 0;
        PushesOn = !makesRoom && (hasBackedOut || !canBack || !isFaced);
        hasBackedOut = true;
        farthest = Math.Max(farthest, at);
        pushed = 0;
        return !PushesOn;
    }
}
