using System.Collections;

namespace Streethaul.Visual;

/// <summary>
/// Turns the features of ready tiles into scene objects. A scene holds one, which everybody reaches through <see cref="instance"/>.
/// </summary>
public abstract class VisualizationManager : SceneComponent
{
    /// <summary>Holds the objects of whole tiles; none for the manager's own object.</summary>
    public Transform? allTilesParent;

    /// <summary>Shared by everything that the manager shows.</summary>
    public VisualizationPools pools = null!;

    /// <summary>Read by this routine's table whatever routine a tile was made with.</summary>
    public bool overrideRoutinesSlots;
    public eTileRoutine defaultConsumedSlotsRoutine;

    /// <summary>The manager that woke last; none while no scene has one.</summary>
    public static VisualizationManager? instance =>
        Host.Current?.Service<VisualizationManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public abstract void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete);
    public abstract void PostVisualize(string[] tileIDs, eTileRoutine routine);
    protected internal abstract void ClearTileVisualization(string[] tileIDs);

    /// <summary>Calls back once everything near the truck stands.</summary>
    public abstract IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback);

    /// <summary>The object that carries a tile's name: made when there is none.</summary>
    protected Transform CreateTileObject(string tileID)
    {
        var tile = (Host.Find(tileID) ?? Object.Scene.Create(tileID)).Transform;
        tile.SetParent(allTilesParent ?? Transform);
        return tile;
    }

    /// <summary>The list that a visualizer reads in a tile of the routine.</summary>
    protected internal FeatureSlot ConsumedSlot(Type visualizerType, eTileRoutine routine) =>
        (TileRoutineOperations.GetRoutineConsumedSlots(Chosen(routine))
            ?? TileRoutineOperations.GetRoutineConsumedSlots(eTileRoutine.StandardVisualization)!)[visualizerType];

    /// <summary>The same after post-processing.</summary>
    protected internal FeatureSlot ConsumedSlotPost(Type visualizerType, eTileRoutine routine) =>
        (TileRoutineOperations.GetRoutinePostConsumedSlots(Chosen(routine))
            ?? TileRoutineOperations.GetRoutinePostConsumedSlots(eTileRoutine.StandardVisualization)!)[visualizerType];

    eTileRoutine Chosen(eTileRoutine routine) => overrideRoutinesSlots ? defaultConsumedSlotsRoutine : routine;
}
