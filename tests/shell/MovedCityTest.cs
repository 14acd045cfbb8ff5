/*
 * Covers two effects of moving between cities. The first test clicks through the move that follows
 * the second level, from different first cities. The second prepares a drive after the tiles'
 * reference point was set elsewhere, and checks where the point ends up.
 */
using System.Numerics;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Shell;

public class MovedCityTest
{
    /// <summary>A company that started in Montevideo was asked to move there, and could go nowhere else.</summary>
    [Theory]
    [InlineData(eLocation.Copenhagen, "Montevideo")]
    [InlineData(eLocation.Aarhus, "Astana")]
    [InlineData(eLocation.Kalisz, "Montevideo")]
    public void The_second_level_leads_to_another_city_wherever_the_company_started(eLocation firstCity, string nextCity)
    {
        var folder = Directory.CreateTempSubdirectory("streethaul-first-city").FullName;
        using (var game = new StartedGame(folder, firstCity: firstCity))
        {
            // Gives just the XP that level 2 requires, then moves the tutorial on to the step at
            // which the move is offered.
            game.Player.Levels.Player_AddXP(LevelData.Level_GetDefinition(2)!.RequiredXP);
            game.Player.TutorialOperations.Tutorial_ForceCompleteUntilStep(eTutorialStep.LocationChange_1);
            game.Press("Play");
            game.Until(() => game.IsOpen(eUIType.CompanyLevelUp));
            Assert.True(game.Reads(nextCity));
            // The order matters, as each button appears through the one before it.
            foreach (var button in (string[])["Continue", "Change location", nextCity, "Move"])
                game.Press(button);
            Assert.True(game.Player.TutorialOperations.Tutorial_IsTutorialComplete());
            Assert.NotEqual(firstCity, game.Player.missionData.currentLocation);
        }
        // The game is disposed by now, so it can't write into the folder any more.
        Directory.Delete(folder, recursive: true);
    }

    [Theory, InlineData(2, true), InlineData(4000, false)]
    public void A_drive_starts_near_the_scenes_origin_even_after_a_look_at_another_city(int tilesAway, bool keepsOrigin)
    {
        // The scene with TileData is loaded through the callback, ahead of the one with Game.
        using var host = Hubs.Start(prepare: h => h.Load("Tiles", s => s.Create("Tiles").Add<TileData>()));
        var start = new GameTileID(14, 5633, 9886);
        // At zoom 14 the world is 16384 tiles wide. Two tiles away, the old reference point is
        // near enough to stay; 4000 tiles, about a quarter of the way round, must move it to the
        // centre of the job's starting tile.
        var before = Helpers.GetTileCenter(5633 + tilesAway, 9886, 14);
        TileData.SetReferencePoint(before, "before");
        var missions = Game.Instance.Player.missionData;
        missions.availableMissions = [new Mission(1) { spawnTile = start, spawnToPickupRoute = [new(-34.87, -56.17)] }];
        missions.activeMissionIndex = 0;
        host.ActiveScene!.Create("Prepare").Add<MissionPrepare>().Run(() => { });
        Assert.Equal(keepsOrigin ? before : Helpers.GetTileCenter(start.x, start.y, 14), TileData.ReferencePoint);
        var route = TileRoutineData.GetTileRoutineData<RouteCoordinateData>(eTileRoutine.HighlightedFeaturesVisualization)!;
        // The route must use the same reference point as the tiles, or it would be drawn away from
        // its streets.
        Assert.Equal(TileData.ReferencePoint, route.referencePoint);
    }
}
