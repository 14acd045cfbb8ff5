using Xunit;

namespace Streethaul.Tests.Tiles;

public class FreeLanesTest
{
    /// <summary>
    /// Two blocks of four tiles, in which streets run along the borders and cut the corners. The report "lanes" checks all tiles.
    /// </summary>
    [Theory]
    [InlineData(5635, 9889)]
    [InlineData(11443, 5472)]
    public void Nothing_blocks_a_truck_and_streets_continue_in_the_next_tile(int column, int row)
    {
        using var survey = new LaneSurvey(Enumerable.Range(0, 4).Select(i => CityTile.At(column + i % 2, row + i / 2)));
        survey.Run();
        Assert.Empty(survey.ObstaclesInLanes);
        Assert.Empty(survey.BrokenOff);
        Assert.InRange(survey.Crossings, 20, 2000);
        Assert.InRange(survey.HousesLeftOut, 1, survey.Houses / 10);
    }
}
