namespace Streethaul.Common;

/// <summary>No car drives past its red light. One that can't get off the line, because of others before it, may clear it at red.</summary>
sealed class CarsStopAtRed : SightRule
{
    /// <summary>For cars on a stop line: whether their front crossed it at red.</summary>
    readonly Memory<bool> onLine = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.StopLine is not { } line || !line.IsBehind(one.Front))
                continue;
            if (!onLine.Knows(one.Who, out var cameAtRed))
                cameAtRed = line.IsRed;
            if (cameAtRed && line.IsRed && line.IsBehind(one.Place))
                faults.Add("a car drives past a red light", one.Who);
            onLine.Keep(one.Who, cameAtRed);
        }
        onLine.EndMoment();
    }
}
