namespace Streethaul.Bench;

/// <summary>Something that must always hold in a living city. It is looked at four times a second.</summary>
abstract class TownCheck
{
    public static TownCheck[] CreateAll() =>
    [
        new NoErrors(), new EverybodyIsInTown(),
        new PeopleGetOn(), new PeopleGetUp(), new PeopleHaveOneBody(), new PeopleShowWhatTheyDo(),
        new SeatsAreRight(), new QueuesAreRight(), new PeopleAreLed(),
        new CarsGetOn(), new CarsStandOnWheels(), new CarsHaveOneHull(), new PlacesAreRight(), new CarParksAreRight(), new LinesAreRight(),
    ];

    public abstract void Look(SeamsTown town, Faults faults);
}
