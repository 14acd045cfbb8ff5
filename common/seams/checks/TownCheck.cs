namespace Streethaul.Common;

/// <summary>
/// A rule for data that several systems of a city share: for example, each reserved seat must belong to a person who uses it. An onlooker
/// would notice a fault in such data only later, or elsewhere.
/// </summary>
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
