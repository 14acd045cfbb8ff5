using Xunit;

namespace Streethaul.Tests.Tiles;

public class FreeLanesTest
{
    /// <summary>
    /// Four tiles each where streets run along the borders and clip the corners. The report "lanes" asks the same of all tiles.
    /// </summary>
    [Theory]
    [InlineData(5635, 9889)]
    [InlineData(11443, 5472)]
    public void Nothing_stands_in_a_trucks_way_and_streets_go_on_beyond_their_tile(int column, int row)
    {
        using var survey = new LaneSurvey(Enumerable.Range(0, 4).Select(i => CityTile.At(column + i % 2, row + i / 2)));
        survey.Run();
        Assert.Empty(survey.InTheWay);
        Assert.Empty(survey.BrokenOff);
        Assert.InRange(survey.Crossings, 20, 2000);
        Assert.InRange(survey.HousesLeftOut, 1, survey.Houses / 10);
    }
}
