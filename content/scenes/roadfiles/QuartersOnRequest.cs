namespace Streethaul.Content;

/// <summary>Loads and removes the streets of one file after the other, until all is as the player wants it.</summary>
sealed class QuartersOnRequest : SceneComponent
{
    public ManualTrafficGeneration files = null!;
    public FileRoads roads = null!;

    /// <summary>One for each file.</summary>
    public readonly bool[] Wanted = [true, true, true, true];
    public bool IsPutAwayWanted;

    int? changing;

    /// <summary>All is as the player wants it.</summary>
    public bool IsDone { get; private set; }

    bool IsStanding(int file) => files.tileGeneratedTrafficPaths.ContainsKey(file);

    protected override void EachFrame()
    {
        IsDone = false;
        if (!roads.IsReady || roads.InProgress)
            return;
        if (changing is { } file && IsStanding(file) != Wanted[file])
            return;
        changing = null;
        if (IsPutAwayWanted != roads.IsPutAway)
        {
            if (IsPutAwayWanted)
                roads.PutAway();
            else
                roads.BringBack();
        }
        else if (!roads.IsPutAway)
            ChangeNext();
    }

    void ChangeNext()
    {
        for (var file = 0; file < Wanted.Length; file++)
        {
            if (IsStanding(file) == Wanted[file])
                continue;
            changing = file;
            files.roadDataIndex = files.trafficTileIndex = file;
            if (Wanted[file])
            {
                files.Load();
                files.CreateTraffic();
            }
            else
                files.disposeTraffic = true;
            return;
        }
        IsDone = true;
    }
}
