namespace Streethaul.Bench;

/// <summary>A rule that must always hold in a running city. It is checked four times a second.</summary>
abstract class TownCheck
{
    public static TownCheck[] CreateAll() =>
    [
        new NoErrors(), new AllAreInTown(),
        new PeopleGetOn(), new PeopleGetUp(), new PeopleHaveOneBody(), new PeopleShowWhatTheyDo(),
        new SeatsAreRight(), new QueuesAreRight(), new PeopleAreLed(),
        new CarsGetOn(), new CarsStandOnWheels(), new CarsHaveOneHull(), new PlacesAreRight(), new CarParksAreRight(), new LinesAreRight(),
    ];

    public abstract void Check(SeamsTown town, Faults faults);
}
