namespace Streethaul.Sim.Roads;

/// <summary>
/// Finds the path closest to a point, by a grid with points of all paths. The system exists only after <see cref="Register()"/>, and
/// runs once for each road graph. Code that adds or removes paths later has to update the grid itself.
/// </summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
public sealed partial class PathHashMapSystem : EntitySystem
{
    /// <summary>Only one entity has these settings.</summary>
    public struct Settings
    {
        /// <summary>Size of a cell in metres.</summary>
        public float CellSize;

        /// <summary>Distance between two points of a path, in metres. With 0, only its ends are stored.</summary>
        public float Offset;
    }

    public record struct PathNodeComponent
    {
        public int Path;
        public Vector3 Position;
    }

    public static void Register() => Register(20, 5);

    /// <summary>Does nothing if the system is already registered.</summary>
    public static void Register(float cellSize, float offset)
    {
        if (DefaultWorldUtils.AnyEntity<Settings>())
            return;
        var entities = DefaultWorldUtils.EntityManager;
        entities.Add(entities.Create(), new Settings { CellSize = cellSize, Offset = offset });
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<PathHashMapSystem>();
    }

    /// <summary>
    /// The global index of the path closest to a point, or -1 if none is near and <paramref name="iterateAllOnFail"/> is false.
    /// </summary>
    public static int GetClosestPath(Vector3 position, bool iterateAllOnFail) =>
        DefaultWorldUtils.EntityManager.Singleton<Singleton>().GetClosestPath(position, iterateAllOnFail);

    protected override void OnCreate() => RunsOnlyWith<PathGraphSystem.Singleton>();

    protected override void OnUpdate()
    {
        var settings = Entities.Singleton<Settings>();
        if (!Entities.HasSingleton<Singleton>())
            Entities.Add(Entities.Create(), new Singleton(settings.CellSize, settings.Offset));
        var cells = Entities.Singleton<Singleton>();
        cells.Clear();
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        for (var path = 0; path < graph.Count(); path++)
            if (graph.Exist(path))
                cells.AddLastingPath(path, graph.GetRouteNodes(path));
        Enabled = false;
    }
}
