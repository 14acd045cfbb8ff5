using Xunit;

namespace Streethaul.Tests.Tiles;

public class TrafficRoadTest
{
    /// <summary>./bench roads asks the same of every tile.</summary>
    [Fact]
    public void Cars_and_people_keep_to_the_streets_of_the_densest_tile()
    {
        var survey = new RoadSurvey();
        survey.Inspect(CityTile.Densest);
        Assert.Equal(0, survey.Errors);
        Assert.InRange(survey.WholeJunctions.Percent, 99, 100);
        Assert.InRange(survey.DeadEnds.Count, 0, 2);
        Assert.InRange(survey.LanesOffAsphalt.Percent, 0, 0.1);
        Assert.InRange(survey.LanesOnTheWrongSide.Percent, 0, 0.2);
        Assert.InRange(survey.WalksOnPavement.Percent, 98, 100);
        Assert.InRange(survey.WalksAmongCars.Percent, 0, 0.3);
        Assert.InRange(survey.CrossingsOnPaint.Percent, 98, 100);
        Assert.InRange(survey.LitCrosses.Percent, 30, 100);
    }
}
