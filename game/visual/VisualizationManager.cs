using System.Collections;

namespace Streethaul.Visual;

/// <summary>
/// Turns the features of loaded tiles into scene objects. A scene has one manager, which is reached through <see cref="instance"/>.
/// </summary>
public abstract class VisualizationManager : SceneComponent
{
    /// <summary>Parent of the objects of whole tiles; null for the manager's own object.</summary>
    public Transform? allTilesParent;

    /// <summary>The pools from which all shown objects come.</summary>
    public VisualizationPools pools = null!;

    /// <summary>
    /// If true, visualizers read the feature slots of <see cref="defaultConsumedSlotsRoutine"/> in every tile, whichever routine built the
    /// tile.
    /// </summary>
    public bool overrideRoutinesSlots;
    public eTileRoutine defaultConsumedSlotsRoutine;

    /// <summary>The manager that was created last; null if no scene has one.</summary>
    public static VisualizationManager? instance =>
        Host.Current?.Service<VisualizationManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public abstract void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete);
    public abstract void PostVisualize(string[] tileIDs, eTileRoutine routine);
    protected internal abstract void ClearTileVisualization(string[] tileIDs);

    /// <summary>Calls back once everything near the truck is shown, or takes too long.</summary>
    public abstract IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback);

    /// <summary>Returns the scene object with the tile's name, which is created if it doesn't exist.</summary>
    protected Transform CreateTileObject(string tileID)
    {
        var tile = (Host.Find(tileID) ?? Object.Scene.Create(tileID)).Transform;
        tile.SetParent(allTilesParent ?? Transform);
        return tile;
    }

    /// <summary>The feature slot that a visualizer shows, in tiles that this routine has built.</summary>
    protected internal FeatureSlot ConsumedSlot(Type visualizerType, eTileRoutine routine) =>
        (TileRoutineOperations.GetRoutineConsumedSlots(Chosen(routine))
            ?? TileRoutineOperations.GetRoutineConsumedSlots(eTileRoutine.StandardVisualization)!)[visualizerType];

    /// <summary>Like <see cref="ConsumedSlot"/>, for tiles that have been post-processed.</summary>
    protected internal FeatureSlot ConsumedSlotPost(Type visualizerType, eTileRoutine routine) =>
        (TileRoutineOperations.GetRoutinePostConsumedSlots(Chosen(routine))
            ?? TileRoutineOperations.GetRoutinePostConsumedSlots(eTileRoutine.StandardVisualization)!)[visualizerType];

    eTileRoutine Chosen(eTileRoutine routine) => overrideRoutinesSlots ? defaultConsumedSlotsRoutine : routine;
}
