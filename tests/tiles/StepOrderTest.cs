/*
 * Builds the same tile twice, with the mappings and the steps inside each group run once in their
 * given order and once reversed, and compares the features. The groups themselves keep their
 * order, since later ones may build on earlier ones. A route and an outline are set before each
 * build, so steps that depend on them have something to work on.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

/// <summary>
/// The steps of a group run in parallel. If one of them reads what another one writes, the city differs from run to run.
/// </summary>
public class StepOrderTest
{
    [Theory]
    [InlineData(eTileRoutine.StandardVisualization)]
    [InlineData(eTileRoutine.HighlightedFeaturesVisualization)]
    public void A_tile_is_the_same_whichever_step_of_a_group_runs_first(eTileRoutine kind)
    {
        var forwards = Build(kind, isBackwards: false);
        var backwards = Build(kind, isBackwards: true);
        // Two nearly empty tiles would also be equal, so a minimum number of features is required.
        Assert.True(forwards.Count > 5000, $"Only {forwards.Count} features were made.");
        // Differences are taken in both directions and counted by slot, so a failure names the
        // kinds of feature concerned. Except drops duplicates, which is why the totals are
        // compared as well.
        Assert.Empty(forwards.Except(backwards).Concat(backwards.Except(forwards)).Select(f => f.Slot.ToString()).CountBy(slot => slot));
        Assert.Equal(forwards.Count, backwards.Count);
    }

    static List<(FeatureSlot Slot, Vector3 Place, bool IsLeftOut)> Build(eTileRoutine kind, bool isBackwards)
    {
        using var host = MapGame.Start(_ => null);
        using var work = new TileAtOnce(11442, 5473, MapGame.Packed("11442/5473"), CityRecords.Tiles);
        using var routine = TileRoutineOperations.GetRoutineDataInstance(kind);
        SetRoute();
        foreach (var mapping in InOrder(routine.tileMappings))
            work.Collect(mapping);
        foreach (var group in routine.singlePassProcessingStepsLookup.Values)
            foreach (var step in InOrder(group))
                work.Process(step);
        // Some steps may only mark a feature instead of adding or moving one. The third value
        // makes such a difference visible too.
        return [.. work.Tile.tileFeaturesBlock.Slots.SelectMany(slot =>
            work.Tile.GetFeatures<Feature>(slot)!
                .Select(f => (slot, f.featureCenter, f.IsSkipped || f is BuildingPolygon { ExitMarked: true })))];

        IEnumerable<T> InOrder<T>(IEnumerable<T> all) => isBackwards ? all.Reverse() : all;
    }

    /// <summary>Sets a route in zigzag across the tile, so that much of the tile lies beside it.</summary>
    static void SetRoute()
    {
        var route = TileRoutineData.RouteCoordinateData;
        route.referencePoint = TileData.ReferencePoint;
        // x alternates between -1000 and 1000 while z grows by 100, so the points go from (-1000,
        // -1000) and (1000, -900) up to (1000, 900).
        route.spawnToPickupRoute = [.. Enumerable.Range(0, 20).Select(i => At(i % 2 * 2000 - 1000, i * 100 - 1000))];
        route.routeBoundary = [At(-1100, -1100), At(1100, -1100), At(1100, 1100), At(-1100, 1100)];

        static Vector2d At(float x, float z) => TileData.Origin.ToCoordinate(new Vector3(x, 0, z));
    }
}
