namespace Streethaul.Content;

/// <summary>Loads or removes the streets of one file after another, until the town is as the player has chosen.</summary>
sealed class QuartersOnRequest : SceneComponent
{
    public ManualTrafficGeneration files = null!;
    public FileRoads roads = null!;

    /// <summary>For each file, whether the player has chosen to show its streets.</summary>
    public readonly bool[] Wanted = [true, true, true, true];
    public bool WantsAllRemoved;

    int? changing;

    /// <summary>Whether the streets of all chosen files are loaded, and no others. False while all streets are removed.</summary>
    public bool IsDone { get; private set; }

    bool IsLoaded(int file) => files.tileGeneratedTrafficPaths.ContainsKey(file);

    protected override void EachFrame()
    {
        IsDone = false;
        if (!roads.IsReady || roads.InProgress)
            return;
        if (changing is { } file && IsLoaded(file) != Wanted[file])
            return;
        changing = null;
        if (WantsAllRemoved != roads.AreAllRemoved)
        {
            if (WantsAllRemoved)
                roads.RemoveAll();
            else
                roads.RestoreAll();
        }
        else if (!roads.AreAllRemoved)
            ChangeNext();
    }

    void ChangeNext()
    {
        for (var file = 0; file < Wanted.Length; file++)
        {
            if (IsLoaded(file) == Wanted[file])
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
