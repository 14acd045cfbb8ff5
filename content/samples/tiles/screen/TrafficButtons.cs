/*
 * Turns clicks on two buttons into calls to the road manager. Starting over asks first, unless the
 * town is still the first one, then has the graph regenerated and passes ResetRoads along to clear
 * the tiles and lay the first town again. While that runs, isRestarting makes both actions return
 * at once.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Two buttons: one removes all traffic until it is pressed again, the other resets the whole map.</summary>
sealed class TrafficButtons : SceneComponent
{
    public const string Pause = "Remove all cars";
    const string Resume = "Let traffic in";

    public Button PauseButton = null!, RestartButton = null!;
    public RuntimeRoadTilePlacer Placer = null!;
    public TileGrid Grid = null!;
    public RuntimeRoadChunkTile Chunk = null!;

    public TileTown Town = null!;

    TownQuestion question = null!;
    bool isPaused, isRestarting;

    /// <summary>Whether the player is asked if he means it. Escape then means no.</summary>
    public bool IsAsking => question.IsOpen;

    protected override void Wake()
    {
        PauseButton.Clicked += () => SwitchTraffic(!isPaused);
        question = new TownQuestion(Object.Scene, "Remove the whole town? Nothing brings it back.", "Keep it", "Remove it", StartOver);
        RestartButton.Clicked += () =>
        {
            if (Town.IsFirst)
                StartOver();
            else
                question.Switch();
        };
    }

    protected override void EachFrame()
    {
        if (IsAsking && Host.Input.WentDown(Key.Escape))
            question.Switch();
    }

    void SwitchTraffic(bool pause)
    {
        if (isRestarting)
            return;
        isPaused = pause;
        if (pause)
            RuntimeRoadManager.Instance!.DisableSimulation();
        else
            RuntimeRoadManager.Instance!.ResumeSimulation();
        PauseButton.Caption().Text = pause ? Resume : Pause;
    }

    void StartOver()
    {
        if (isRestarting || RuntimeRoadManager.Instance is not { Init: true } roads)
            return;
        // This must come before isRestarting is set, because SwitchTraffic does nothing while it
        // is true.
        SwitchTraffic(pause: false);
        if (Chunk.runtimeSegment.Placed)
            Chunk.SwitchState();
        isRestarting = true;
        roads.RegenerateGraphAsync(ResetRoads, autoRegisterSegments: false, () => isRestarting = false);
    }

    /// <summary>Called when the city has no roads any more.</summary>
    void ResetRoads()
    {
        // Cells of the chunk's own segment stay, as StartOver has dealt with the chunk already.
        Grid.data.RemoveAll(cell => cell.Value != Chunk.runtimeSegment);
        // The children are copied first, because destroying a tile changes the collection that is
        // being walked.
        foreach (var tile in Placer.tilesParent.Children.ToArray())
            tile.Object.DestroyNow();
        Town.LayFirst();
    }
}
