namespace Streethaul.Driving;

/// <summary>
/// Ends a wait that would last for ever. A car that faces the truck never yields: the driver backs out once to let it pass, and then
/// pushes on, so slowly that it costs nothing.
/// </summary>
sealed class Standoff
{
    /// <summary>Seconds in front of a car that faces the truck, and of one that only queues.</summary>
    const float FacingPatience = 10, QueuePatience = 100;

    /// <summary>Points of the line after which the trouble is over.</summary>
    const int Over = 8;

    /// <summary>Points by which no driver backs out: this is another line, or the truck was put elsewhere.</summary>
    const int FarBack = 30;

    /// <summary>Seconds of pushing after which whoever is in the way gets room to free himself. Each time it takes twice as long.</summary>
    const float FirstPush = 10;

    /// <summary>Seconds for which nobody has been near, after which the truck need no longer push.</summary>
    const float FreeSeconds = 1;

    float waited, faced, heldUp, free, pushed, longestPush = FirstPush;
    int farthest;
    bool hasBackedOut;

    public bool PushesOn { get; private set; }

    /// <summary>True when it is time to back out.</summary>
    /// <param name="at">The point of the line that the truck has reached.</param>
    /// <param name="isNear">Somebody is in the way, or right beside it.</param>
    /// <param name="stands">The truck does.</param>
    /// <param name="isFaced">By somebody who stands there himself. Those who pass one after the other are no standoff.</param>
    /// <param name="isInTheWay">Of somebody else, who may be the one for whom all wait.</param>
    public bool Update(float seconds, int at, bool isNear, bool stands, bool isFaced, bool isInTheWay, bool canBack)
    {
        if (at > farthest + Over || at < farthest - FarBack)
        {
            farthest = at;
            hasBackedOut = false;
            PushesOn = false;
            longestPush = FirstPush;
            Forget();
        }
        var isBlocked = isNear && stands;
        waited = isBlocked ? waited + seconds : 0;
        // Who creeps a little nearer in between, as for people, is still held.
        faced = isBlocked && isFaced ? faced + seconds : MathF.Max(0, faced - seconds);
        heldUp = isBlocked && isInTheWay ? heldUp + seconds : 0;
        if (PushesOn)
            return Push(seconds, isNear, stands) && canBack;

        var makesRoom = heldUp > FacingPatience && canBack && !hasBackedOut;
        if (!makesRoom && faced < FacingPatience && waited < QueuePatience)
            return false;
        PushesOn = !makesRoom && (hasBackedOut || !canBack || !isFaced);
        hasBackedOut = true;
        farthest = Math.Max(farthest, at);
        Forget();
        return !PushesOn;
    }

    /// <summary>True when it is no use. As long as the truck gets on, it goes on.</summary>
    bool Push(float seconds, bool isNear, bool stands)
    {
        free = isNear ? 0 : free + seconds;
        pushed = stands ? pushed + seconds : 0;
        var givesUp = pushed > longestPush;
        if (!givesUp && free < FreeSeconds)
            return false;
        PushesOn = false;
        if (givesUp)
            longestPush *= 2;
        Forget();
        return givesUp;
    }

    void Forget() => waited = faced = heldUp = free = pushed = 0;
}
