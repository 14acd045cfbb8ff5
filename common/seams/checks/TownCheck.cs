namespace Streethaul.Bench;

/// <summary>A rule for what the systems of a city must agree on. An onlooker would see its fault only later, or elsewhere.</summary>
abstract class TownCheck
{
    public static TownCheck[] CreateAll() =>
    [
        new NoErrors(),
        new PeopleGetUp(), new PeopleHaveOneBody(), new PeopleShowWhatTheyDo(),
        new SeatsAreRight(), new QueuesAreRight(), new PeopleAreLed(),
        new CarsHaveOneHull(), new PlacesAreRight(), new CarParksAreRight(), new LinesAreRight(),
    ];

    public abstract void Check(SeamsTown town, Faults faults);
}
