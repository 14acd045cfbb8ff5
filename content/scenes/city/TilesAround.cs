/*
 * Streams map tiles round the traveller and reports when the first set is shown. Until the
 * reference point exists, it only requests the start tile. After that, a check every half second
 * moves the ground and drops far tiles when the object has entered another tile, then requests the
 * near ones of the 3 by 3 block. TileDataRequester's events pass finished tiles to City, and
 * ShowDetails notes them as complete. Once all near tiles are complete, a routine of City sets
 * IsBuilt, which ends the parking in StreetTravel.
 */
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.VectorTiles;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Keeps the map tiles near its object loaded and shown, with ground under them.</summary>
public sealed class TilesAround : SceneComponent
{
    const float TileSize = 2 * MappingConstants.HalfTileSize;
    /// <summary>
    /// The centres of the nine tiles round the object are at most about 1.42 tile sizes from the
    /// middle one, so RemovalDistance can't drop a tile that is still requested.
    /// </summary>
    const float LoadDistance = 1000, RemovalDistance = 1.5f * (TileSize + 400);

    public FeatureProximityVisualizationManager City = null!;
    public CityView Start = null!;

    readonly List<SceneObject> grounds = [];
    /// <summary>
    /// Ids of tiles asked for at least once, and of those whose details are shown.
    /// </summary>
    readonly HashSet<string> requested = [], complete = [];
    (int Column, int Row) current = (-1, -1);
    float secondsToNextCheck;
    bool isFilling;

    /// <summary>Whether everything round the start is shown.</summary>
    public bool IsBuilt { get; private set; }

    protected override void Wake()
    {
        Host.SetService(this);
        TileDataRequester.Instance.tileConfiguration = CityRecords.Tiles;
        TileDataRequester.TileDataProcessed += City.Visualize;
        TileDataRequester.TileDataPostProcessed += ShowDetails;
    }

    protected override void FirstFrame()
    {
        var ground = new GroundGridVisualization(City.pools.MeshPool);
        for (var i = 0; i < 9; i++)
            ground.CreateGround(Vector3.Zero, MappingConstants.HalfTileSize, City.Object, CityRecords.Look);
        for (var i = 0; i < 9; i++)
            grounds.Add(ground.GetAvailableGround()!);
    }

    protected override void Removed()
    {
        // The events are static and would otherwise go on calling this component and its City
        // after the scene has ended.
        TileDataRequester.TileDataProcessed -= City.Visualize;
        TileDataRequester.TileDataPostProcessed -= ShowDetails;
        TileData.Instance.ClearTileData();
    }

    protected override void EachFrame()
    {
        if (!TileData.IsReferencePointSet)
        {
            Request(WebMercator.TileAt(Start.Latitude, Start.Longitude));
            return;
        }
        secondsToNextCheck -= Host.Time.Delta;
        if (secondsToNextCheck > 0)
            return;
        secondsToNextCheck = 0.5f;
        var place = TileData.Origin.ToCoordinate(Transform.Position);
        var tile = WebMercator.TileAt(place.x, place.y);
        if (tile != current)
            Enter(tile);
        var isComplete = true;
        for (var dx = -1; dx <= 1; dx++)
            for (var dz = -1; dz <= 1; dz++)
                if (Distance(dx, dz) < LoadDistance)
                    isComplete &= Request((tile.Column + dx, tile.Row - dz));
        if (isComplete && !isFilling)
            City.StartRoutine(City.WaitUntilInitialActorSpawningIsComplete(() => IsBuilt = true));
        // Stays true from the first complete check on, so that the routine is started only once.
        isFilling |= isComplete;
    }

    void Enter((int Column, int Row) tile)
    {
        // Must come first, because Center is derived from it.
        current = tile;
        // Lays the nine grounds out in rows of three: i = 0 goes to the south-west, 4 to the
        // middle and 5 to the east. They lie 1 cm low, to stay under surfaces at height zero.
        for (var i = 0; i < grounds.Count; i++)
            grounds[i].Transform.Position = Center + new Vector3(i % 3 - 1, 0, i / 3 - 1) * TileSize - new Vector3(0, 0.01f, 0);
        TileData.ForAllReadyTiles(t =>
        {
            if (Vector3.Distance(t.SceneTileCenter, Center) > RemovalDistance)
                TileData.Instance.MarkTileDataForRemoval(t.TileID);
        });
    }

    Vector3 Center => SceneOrigin.TileCenter(current.Column, current.Row) - TileData.ReferencePoint;

    /// <summary>
    /// Metres from the object to the tile that lies <paramref name="dx"/> columns east and <paramref name="dz"/> rows north of the current
    /// one.
    /// </summary>
    float Distance(int dx, int dz)
    {
        var square = new Bounds(Center + new Vector3(dx, 0, dz) * TileSize, new(TileSize, 0, TileSize));
        return Vector3.Distance(square.ClosestPoint(Transform.Position), Transform.Position);
    }

    void ShowDetails(string[] tileIDs, eTileRoutine routine)
    {
        City.PostVisualize(tileIDs, routine);
        complete.UnionWith(tileIDs);
    }

    /// <summary>Asks for a tile. Returns true if it is shown already, or if the map doesn't have it.</summary>
    bool Request((int Column, int Row) tile)
    {
        var id = TileData.GetIdentifier(tile.Column, tile.Row);
        // Has to be worked out before the request below changes what is pending. A first request
        // never counts as missing. A later one does if the tile is neither pending nor there, so a
        // gap in the map can't hold up IsBuilt.
        var isMissing = !requested.Add(id) && !TileDataRequester.Instance.HasPendingRequest(id) && !TileData.Instance.HasTile(id);
        TileDataRequester.Instance.RequestTile(tile.Column, tile.Row, eTileRoutine.StandardVisualization);
        return isMissing || complete.Contains(id);
    }
}
